import { yxUserInfo } from '@/api/account/user'
import { addRecordFunction, findUnReadTotal, getOssPolicy, orderPayment } from '@/api/basics'
import { billingHangup, cancel, checkServiceBusy, getRoomInfo, hangup, reject } from '@/api/calls/call'
import { manageExchange, queryCardDraft } from '@/api/card'
import {
  cancelCollectBigQuestion,
  collectBigQuestion,
  getQuestionsMaterial,
  queryAiAnswerMulti,
  toDayQuestion,
} from '@/api/essays/essay'
import { getExpansionResultByExpandId, listExpansionHistoryDetailById } from '@/api/essays/expansion'
import { eceCollect, eceTopicMore, praise } from '@/api/essays/study'
import { addAppUserSubscribe, addUsedLog, disAppuserSubscribe, packageSubscript } from '@/api/home/apps'
import { checkDownloadBenefits, homePraise } from '@/api/library/reader'
import { cancelCollect, clickCollect } from '@/api/library/saved'
import { pageListHistory, record } from '@/api/messages/assistant'
import {
  AssistantInfo,
  chatMsgList,
  chatMsgRead,
  chatMsgUserList,
  childMessageList,
  getMsgUuId,
  messagePageList,
  messageTypeList,
  readByUuId,
} from '@/api/messages/message'
import { getProductsPrices, getProductsStocks } from '@/api/shop/product'
import { storeAttention } from '@/api/shop/storefront'
import { getSmOrderDiscount } from '@/api/shopping/shopping'
import { myVideoCollect, videoCommentSubmit, videoTrample } from '@/api/studio/aiVideo'
import { getIndexData, myPaintCollect, paintingCommentSubmit } from '@/api/studio/painting'
import {
  commonWorkDataSave,
  createUserDislikeWorks,
  createWorkComment as createAiWorkComment,
  recordUserAttention,
} from '@/api/studio/wordArt'
import { getUserSearchHistory, paintingDetail, paintingPiazza, paintingTrample } from '@/api/works/plaza'
import { addCollect, addLike, createWorkComment, smAddOrCancel } from '@/api/works/works'
import { finalExpansionResultDetail, getOdLogRecordsList, getReferenceDetailsById } from '@/api/writing/briefcase'
import { isCollect, userAttentionYxAdd, verifyPremiumResult } from '@/api/writing/document'
import { pdfocrFindResult } from '@/api/writing/documentTools'
import { getPPTLogById } from '@/api/writing/ppt'
import type { Subjects } from '@/utils/calls/subjects'
import { endpointKey } from './answers'
import { snapshot } from './sandboxData'

/** Requests whose changes, or whose answers, the app shows in another way than by loading the answers again. */
const exceptions = [
  // messages and calls arrive through sockets
  [findUnReadTotal, chatMsgList, chatMsgUserList, getRoomInfo, getMsgUuId, chatMsgRead, readByUuId],
  // loaded again when the number of unread notices changes
  [messageTypeList, childMessageList, messagePageList],
  // conversations with an assistant, which add each message themselves
  [record, pageListHistory],
  // loaded each time right before they are used
  [
    getOssPolicy,
    checkServiceBusy,
    getSmOrderDiscount,
    orderPayment,
    checkDownloadBenefits,
    getOdLogRecordsList,
    getUserSearchHistory,
  ],
  // reported as changes by their callers, because they are repeated, or several are sent at once
  [billingHangup, cancel, hangup, reject, manageExchange],
  // only the record of a viewed work changes something, and its caller says so
  [addRecordFunction],
  // loaded into a form, where they must not replace what the user has entered
  [
    queryCardDraft,
    AssistantInfo,
    getQuestionsMaterial,
    toDayQuestion,
    listExpansionHistoryDetailById,
    getProductsPrices,
    getProductsStocks,
  ],
  // subscriptions, which all places show at once
  [addAppUserSubscribe, disAppuserSubscribe, packageSubscript, addUsedLog],
  // the app only uses the prices, not the user's points
  [getIndexData],
  // ask how far the platform is with a job; `createLongJob` reports the change when the job has ended
  [
    queryAiAnswerMulti,
    getExpansionResultByExpandId,
    finalExpansionResultDetail,
    verifyPremiumResult,
    getReferenceDetailsById,
    pdfocrFindResult,
    getPPTLogById,
  ],
  // likes, stars, follows and dislikes, which all places show at once
  [
    addLike,
    addCollect,
    clickCollect,
    cancelCollect,
    homePraise,
    praise,
    eceCollect,
    collectBigQuestion,
    cancelCollectBigQuestion,
    isCollect,
    myPaintCollect,
    myVideoCollect,
    commonWorkDataSave,
    createUserDislikeWorks,
    paintingTrample,
    videoTrample,
    recordUserAttention,
    userAttentionYxAdd,
    smAddOrCancel,
    storeAttention,
  ],
  // comments on works, which appear without loading all comments again
  [createWorkComment, createAiWorkComment, paintingCommentSubmit, videoCommentSubmit],
  // reading something raises the number of its readers, or earns points once a day
  [eceTopicMore, paintingPiazza, paintingDetail],
  // kept in the store, and loaded again each time the app or the tab 我的 appears
  [yxUserInfo],
]
const exceptionKeys = exceptions.flat().map(({ method, path }) => endpointKey(method, path))

interface Call {
  /** The method and the path of the request. */
  key: string
  /** Tells this request apart from others: its path, its user and its body. */
  id: string
  user: unknown
  /** Undefined for requests that `api` doesn't declare, such as uploads. */
  subjects?: Subjects
  answer: () => unknown
}

/** How many earlier answers are compared. More of them would slow down the tests. */
const LATEST = 50

const toText = ({ answer }: Call) => JSON.stringify(answer())
/** Whether a page that shows the answer to `shown` loads it again after the request `changing`. */
const isKeptFresh = (shown: Call, { key, subjects: { changes = [] } = {} }: Call) =>
  !shown.subjects ||
  [shown.key, key].some(key => exceptionKeys.includes(key)) ||
  [changes].flat().some(subject => [shown.subjects!.shows ?? []].flat().includes(subject))

/**
 * Finds subjects that are missing in `api`. When a request changes the answer to another request, pages that show the old answer must load
 * it again. They do so only if the first request `changes` a subject that the second one `shows`.
 */
export function createSubjectCheck() {
  /** The requests that only read. They can be answered again at any time, to compare their answers. */
  const readings = new Map<string, Call>()
  /** One sentence for each missing declaration, which names the two requests. */
  const problems = new Set<string>()

  /** Answers the request, and compares the answers to the user's earlier requests before and after it. */
  function run(call: Call) {
    const others = [...readings.values()].slice(-LATEST).filter(({ id, user }) => user === call.user && id !== call.id)
    const before = others.map(toText)
    const state = snapshot()
    const result = call.answer()
    if (snapshot() === state) {
      readings.delete(call.id)
      // an exception may change something the next time; an answer with a random part can't be compared
      const onlyReads = !call.subjects?.changes && !exceptionKeys.includes(call.key)
      if (onlyReads && toText(call) === toText(call)) readings.set(call.id, call)
      return result
    }
    others.forEach((other, index) => {
      if (call.subjects && toText(other) !== before[index] && !isKeptFresh(other, call))
        problems.add(`${call.key} changes the answer to ${other.key}`)
    })
    return result
  }
  return {
    problems,
    run,
    reset() {
      readings.clear()
      problems.clear()
    },
  }
}
export type SubjectCheck = ReturnType<typeof createSubjectCheck>
