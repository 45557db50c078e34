/** The tabs for works of followed users, recommended, latest and popular works. `type` is the platform's number for the tab. */
export const workFeedTabs = [
  { type: 0, label: '关注', actionKey: 'FindDetail-010' },
  { type: 1, label: '推荐', actionKey: '' },
  { type: 2, label: '最新', actionKey: 'FindDetail-011' },
  { type: 3, label: '热门', actionKey: 'FindDetail-012' },
]
export const PICTURE_WORK_KIND = 2
/** The kinds of works that the user can choose. `id` is the platform's number for the kind. */
export const workKindTabs = [
  { id: 1, value: '全部', actionKey: '' },
  { id: PICTURE_WORK_KIND, value: '图文', actionKey: 'FindDetail-008' },
  { id: 3, value: '视频', actionKey: 'FindDetail-009' },
]
