import { defineStore } from 'pinia'
import type { BillOpening } from '@/api/calls/call'
import { pinia } from './'
import { setters } from './setters'

/** The call on the calling dialog and the call screen. */
export interface CallInfo {
  userInfo: { name?: string; icon?: string; roomId?: string | number }
  sender?: string | number
  receiver?: string | number
  /** When it began to ring, in ms. */
  since?: number
}

const state = () => ({
  /** An incoming call rings. */
  isCall: false,
  /** 1 voice, 2 video; always a number. */
  type: 1,
  /** Of the call that was accepted or started here. */
  roomId: '' as string | number,
  callInfo: { userInfo: {} } as CallInfo,
  sdkAppID: '' as string | number,
  /** Whom one has called last; a new record for each call. */
  invited: {} as { targetId?: string | number },
  /** The peer has accepted. */
  isAnswer: false,
  /** The other side of the call screen is in the room, too. */
  isPeerInRoom: false,
  /** The notes of `callEnd.ts` about the call that runs now. They stand here because the phone's call screen has its own copy of each module. */
  running: [] as string[],
  billingId: '' as string | number,
  /** Kept after the hang-up for the rating. */
  billingIdBackup: '' as string | number,
  createBillingQuery: null as object | null,
  createdBillingParams: null as BillOpening | null,
  isRecord: false,
  isMeStart: false,
  isFirstRecord: true,
  /** This side has asked whether it may record, and the other one has not answered. */
  asksToRecord: false,
  showRecordDialog: false,
  showCommentPopup: false,
  /** One side has hung up, or the other one has refused or is busy. */
  isOver: false,
  /** Seconds. */
  callTime: 0,
})

const define = defineStore('trtc', {
  state,
  actions: {
    ...setters(state),
    /** What a refused or withdrawn call left must not be billed with the next one. */
    forgetBilling() {
      this.isAnswer = false
      this.billingId = ''
      this.createBillingQuery = null
      this.createdBillingParams = null
      this.isOver = false
    },
    /** Nothing of this call reaches the next one; what the rating needs stays. */
    endCall() {
      this.forgetBilling()
      this.roomId = ''
      this.isPeerInRoom = false
      this.callTime = 0
      this.isRecord = false
      this.isFirstRecord = true
      this.asksToRecord = false
      this.isMeStart = false
      this.showRecordDialog = false
    },
  },
})

/** The one call that can run at a time. */
export const useTrtcStore = () => define(pinia)
