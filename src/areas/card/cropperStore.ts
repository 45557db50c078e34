import { defineStore } from 'pinia'
import { pinia } from '@/store'
import { setters } from '@/store/setters'

/** What the page that cuts a picture is given. */
export interface CropperConfig {
  imageUrl: string
  ratio: number
  uploadToast: string
  /** The entry of `storeStateCallback` that takes the uploaded address. */
  callbackHandler: string
}

const state = () => ({
  cropperConfig: { imageUrl: '', ratio: 1, uploadToast: '图片更新中...', callbackHandler: '' } as CropperConfig,
})

const define = defineStore('common', { state, actions: setters(state) })
export const useCommonStore = () => define(pinia)
