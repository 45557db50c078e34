import { defineStore } from 'pinia'
import type { NewCallBill } from '@/api/calls/call'
import { pinia } from './'
import { createSetters } from './setters'

/** The call that is ringing or is shown on the call screen. */
export interface CallInfo {
  userInfo: { name?: string; icon?: string; roomId?: string | number }
  sender?: string | number
  receiver?: string | number
  /** The time when the call began to ring, in ms. */
  since?: number
}

/** How long a phone call rings at most, in ms. */
export const MAX_RINGING_TIME = 60000

const state = () => ({
  /** Whether an incoming call is ringing. */
  isCall: false,
  /** The kind of the phone call, one of `CallType`, always as a number: 1 voice, 2 video. */
  type: 1,
  /** The room of the call that the user has accepted or started. */
  roomId: '' as string | number,
  callInfo: { userInfo: {} } as CallInfo,
  sdkAppID: '' as string | number,
  /**
   * The person whom the user has called last. Each call stores a new object, so that two calls to the same person can be distinguished.
   * `cancelledUntil` is set when the user has given up before the call was answered: until this time (ms), the other phone may still ring.
   */
  invited: {} as { targetId?: string | number; cancelledUntil?: number },
  /** Whether the other party has accepted the call. */
  isAnswer: false,
  /** Whether the other party has entered the room of the current call. */
  isPeerInRoom: false,
  /**
   * The running call and its bill as texts, such as "call 12" for a call with user 12. `callEnd.ts` reads them, so that it doesn't report a
   * running call as ended. They are in the store because the phone's call screen has its own copy of each module.
   */
  running: [] as string[],
  billingId: '' as string | number,
  /** The `billingId` of the last phone call. It stays after the end of the call, because the user can still rate it. */
  billingIdBackup: '' as string | number,
  createBillingQuery: null as object | null,
  createdBillingParams: null as NewCallBill | null,
  /** Whether the phone call is being recorded. */
  isRecord: false,
  /** Whether this user has started the recording, so that he can stop it. */
  isMeStart: false,
  /** Whether a recording still needs the consent of the other party. */
  isFirstRecord: true,
  /** Whether this user has asked to record the call, and the other party hasn't answered yet. */
  asksToRecord: false,
  showRecordDialog: false,
  showCommentPopup: false,
  /** Whether the call has ended: somebody has hung up, or the other party has refused or is busy. */
  isOver: false,
  /** The duration of the phone call in seconds. */
  callTime: 0,
})

const define = defineStore('trtc', {
  state,
  actions: {
    ...createSetters(state),
    /** Clears the bill of a call that was refused or cancelled before it began, so that it isn't charged with the next call. */
    forgetBilling() {
      this.isAnswer = false
      this.billingId = ''
      this.createBillingQuery = null
      this.createdBillingParams = null
      this.isOver = false
    },
    /**
     * Clears the data of the call that has ended, so that the next call starts without it. `billingIdBackup` stays, because the user can
     * still rate the call.
     */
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

/** The state of the current call. There is only one at a time. */
export const useCallStore = () => define(pinia)
