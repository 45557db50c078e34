/** Asks before everything counts as read. */
export const confirmRead = () =>
  new Promise<boolean>(resolve =>
    uni.showModal({
      title: '提示',
      content: '是否全部已读消息',
      confirmText: '确认',
      success: ({ confirm }) => resolve(confirm),
      fail: () => resolve(false),
    }),
  )
