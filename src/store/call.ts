import { defineStore } from 'pinia'
import type { NewCallBill } from '@/api/calls/call'
import { pinia } from './'
import { createSetters } from './setters'

/** The person on the other side of the current call. */
export interface CallInfo {
  userInfo: { name?: string; icon?: string; roomId?: string | number }
  /** The caller's user id. It is missing when this user himself has started the call. */
  sender?: string | number
  receiver?: string | number
  /** The time when the call began to ring, in ms. */
  since?: number
}

/**
 * How far a call is:
 * - `none`: there is no call, or it has ended
 * - `calling`: this user has called somebody, who hasn't answered yet
 * - `ringing`: somebody calls this user
 * - `accepting`, `refusing`: the user has answered, and the platform hasn't confirmed his answer yet
 * - `answered`: the call was accepted, but the other party hasn't entered its room yet
 * - `talking`: both are in the room
 * - `away`: the other party has left the room without hanging up, because his connection is lost
 */
export type CallPhase = 'none' | 'calling' | 'ringing' | 'accepting' | 'refusing' | 'answered' | 'talking' | 'away'

/** For each event of a call: the phases in which it can happen, and the phase that follows. */
const transitions = {
  accept: { ringing: 'accepting' },
  refuse: { ringing: 'refusing' },
  /** The platform has confirmed the user's answer. A refusal ends the call even if the platform rejects it. */
  answerConfirmed: { accepting: 'answered', refusing: 'none' },
  /** The platform has rejected that the user accepts the call, so he can try again. */
  acceptRejected: { accepting: 'ringing' },
  /** The caller has given up, for example. */
  stopRinging: { ringing: 'none', accepting: 'none', refusing: 'none' },
  otherAccepts: { calling: 'answered' },
  otherRefuses: { calling: 'none' },
  /** If the signal `accepted` was lost, entering the room shows that the other party has accepted the call. */
  otherEntersRoom: { calling: 'talking', answered: 'talking', away: 'talking' },
  otherLeavesRoom: { talking: 'away' },
  otherHangsUp: { answered: 'none', talking: 'none', away: 'none' },
  hangUp: { calling: 'none', answered: 'none', talking: 'none', away: 'none' },
} satisfies Record<string, Partial<Record<CallPhase, CallPhase>>>

/** How long a phone call rings at most, in ms. */
export const MAX_RINGING_TIME = 60000

/** The data of one call. Each call begins with these values. */
const newCall = () => ({
  /** Only `beginCall` and `report` change it. It is in the store because the phone's call screen has its own copy of each module. */
  phase: 'none' as CallPhase,
  /** The room of the call that the user has accepted or started. */
  roomId: '' as string | number,
  billingId: '' as string | number,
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
  /** The duration of the phone call in seconds. */
  callTime: 0,
})

const state = () => ({
  ...newCall(),
  /** The kind of the phone call, one of `CallType`, always as a number: 1 voice, 2 video. */
  type: 1,
  callInfo: { userInfo: {} } as CallInfo,
  sdkAppID: '' as string | number,
  /**
   * The person whom the user has called last. Each call stores a new object, so that two calls to the same person can be distinguished.
   * `refusableFrom` is set when he has given up before the call was answered: before this time (ms), the refusal of that call can still arrive,
   * and must not end his next call to the same person.
   */
  invited: {} as { targetId?: string | number; refusableFrom?: number },
  /** The `billingId` of the last phone call. It stays after the end of the call, because the user can still rate it. */
  billingIdBackup: '' as string | number,
  showCommentPopup: false,
})

const define = defineStore('trtc', {
  state,
  getters: {
    /** Whether an incoming call is ringing. */
    isCall: ({ phase }) => ['ringing', 'accepting', 'refusing'].includes(phase),
    /** Whether the call was accepted and hasn't ended yet. */
    isAnswer: ({ phase }) => ['answered', 'talking', 'away'].includes(phase),
    /** Whether this user has started or accepted a call that hasn't ended yet. */
    isRunning: ({ phase }) => ['calling', 'answered', 'talking', 'away'].includes(phase),
    /** The user id of the other party. It stays after the end of the call. */
    peerId: ({ callInfo, invited }) => callInfo.sender ?? invited.targetId,
  },
  actions: {
    ...createSetters(state),
    /** Stores a new call and deletes the data of the call before. `calling`: this user calls somebody. `ringing`: somebody calls him. */
    beginCall(phase: 'calling' | 'ringing', type: number, callInfo: CallInfo) {
      Object.assign(this, newCall(), { phase, type, callInfo })
    },
    /**
     * Changes the phase of the call after an event. If the event can't happen in the present phase, it is late or was reported before: then
     * nothing changes, and the function returns false.
     */
    report(event: keyof typeof transitions) {
      const next = (transitions[event] as Partial<Record<CallPhase, CallPhase>>)[this.phase]
      if (next) this.phase = next
      return next !== undefined
    },
  },
})

/** The state of the current call. There is only one at a time. */
export const useCallStore = () => define(pinia)
