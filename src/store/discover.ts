import { defineStore } from 'pinia'
import { pinia } from './'
import { createSetters } from './setters'

const state = () => ({
  /** Whether the discover tab shows a grid of works. If not, one video fills the screen. */
  switchType: true,
})

const define = defineStore('find', { state, actions: createSetters(state) })
export const useDiscoverStore = () => define(pinia)
