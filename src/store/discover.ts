import { defineStore } from 'pinia'
import { pinia } from './'
import { setters } from './setters'

const state = () => ({
  /** Whether the discover tab shows a grid of works. If not, one video fills the screen. */
  switchType: true,
})

const define = defineStore('find', { state, actions: setters(state) })
export const useDiscoverStore = () => define(pinia)
