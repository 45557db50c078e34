import { defineStore } from 'pinia'
import { pinia } from './'
import { setters } from './setters'

const state = () => ({
  /** The discover tab shows its grid; false: one video fills the screen. */
  switchType: true,
})

const define = defineStore('find', { state, actions: setters(state) })
export const useFindStore = () => define(pinia)
