import { defineStore } from 'pinia'
import type { BusinessCard } from '@/api/card'
import { env } from '@/env'
import { pinia } from './'
import { createSetters } from './setters'

const { BASE_URL, cardUrl, yxUrl } = env.ALI_CLOUD.OSS

/** The card that a page shows when there is no real one, for example for a visitor who isn't signed in. */
const sampleCard = () => ({
  id: -1,
  name: '游客',
  workUnit: '',
  position: '',
  mobile: '',
  email: '',
  detailAddress: '',
  briefIntroduction: '',
  styleId: 1,
  layoutId: 5,
  bgimgStyle: 1,
  bgimgId: 146,
  cardBgImg: `${BASE_URL}analysis-others/471b6fdd-0857-4d85-802d-b7a49abdf1db.png`,
  headImg: `${cardUrl}preview_headImg.png`,
  homepageBgImg: `${yxUrl}/760214fb-0fd2-4f4f-a34b-912c26e6c6ab.png`,
})

/** The sharing settings that a card has until its owner changes them. */
export const createDefaultShareTemplate = () => ({
  templateId: 1,
  welcomeText: '个人名片',
  isPublicScoped: true,
  isWeChatPrivate: false,
  isPosterPrivate: false,
  isHomePagePrivate: false,
})

const state = () => ({
  /** Whether the owner looks at his own card as other users see it. */
  readonly: false,
  /** Whether the card shows the unsaved changes from the editor. */
  preview: false,
  cardInfo: null as Partial<BusinessCard> | null,
  shareSetting: {
    layoutId: 5,
    bgimgStyle: 1,
    bgimg: '',
    headImg: '',
    name: '',
    position: '',
    detailAddress: '',
    workUnit: '',
    mobile: '',
    email: '',
  },
  homePageBackgroundURL: '',
  defaultCardInfo: sampleCard(),
  /** The user's photo on his business card, for the page where he changes it. `id` is the id of the card, or -1 if he has no card. */
  avatarSetting: { headImg: '', ratio: 1, id: -1 as number | string },
})

const { setReadonly, setPreview, setHomePageBackgroundURL, ...rest } = createSetters(state)

const define = defineStore('card', {
  state,
  actions: {
    ...rest,
    setCardReadyOnly: setReadonly,
    setCardPreview: setPreview,
    setHomePageBackground: setHomePageBackgroundURL,
  },
})

/** The state that the pages for viewing and editing business cards share. */
export const useCardStore = () => define(pinia)
