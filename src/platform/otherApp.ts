/** After the user's return, another app may still answer within this time, in milliseconds. */
const LATEST_ANSWER = 2000

type Open<Answer> = (resolve: (answer: Answer) => void, reject: (reason: Error) => void) => void
/**
 * Opens another app, such as WeChat, and returns its answer. It returns undefined when the user has come back without an answer: the phone
 * reports none when he comes back by the app switcher. An answer that arrives even later is ignored.
 */
export const callOtherApp = <Answer>(open: Open<Answer>) =>
  new Promise<Answer | undefined>((resolve, reject) => {
    let hasLeft = false
    let timer: ReturnType<typeof setTimeout>
    // The phone also reports a return when the app has only been covered, for example by the question whether it may open WeChat. The user
    // then leaves the app again, which stops the timer.
    const stopWaiting = () => {
      hasLeft = true
      clearTimeout(timer)
    }
    const waitForAnswer = () => {
      clearTimeout(timer)
      if (hasLeft) timer = setTimeout(() => end(() => resolve(undefined)), LATEST_ANSWER)
    }
    const end = (settle: () => void) => {
      clearTimeout(timer)
      uni.offAppHide(stopWaiting)
      uni.offAppShow(waitForAnswer)
      settle()
    }
    uni.onAppHide(stopWaiting)
    uni.onAppShow(waitForAnswer)
    open(
      answer => end(() => resolve(answer)),
      reason => end(() => reject(reason)),
    )
  })
