import { defineStore } from 'pinia'
import { pinia } from '..'
import { setters } from '../setters'

const state = () => ({
  creditCount: 0,
  /** The thesis pages load again on their next show. */
  refreshPage: false,
})

const define = defineStore('aiThesis', { state, actions: setters(state) })
export const useAiThesisStore = () => define(pinia)
