/** The types of templates that the user can choose from. 法律合同 and 合同协议 have the same id on the platform. */
export const TEMPLATE_TYPES = [
  { label: '全部', labelId: '', icon: 'i-lucide-layout-grid' },
  { label: '公文写作', labelId: 'MBgongwxz00001', icon: 'i-lucide-stamp' },
  { label: '法律合同', labelId: 'MBhetxy00001', icon: 'i-lucide-scale' },
  { label: '法律文书', labelId: 'MBfalws00001', icon: 'i-lucide-gavel' },
  { label: '活动策划', labelId: 'MBhuodch00001', icon: 'i-lucide-party-popper' },
  { label: '大学生类', labelId: 'MBdaxsl00001', icon: 'i-lucide-graduation-cap' },
  { label: '文秘专用', labelId: 'MBwenmzy00001', icon: 'i-lucide-file-pen-line' },
  { label: '商业计划书', labelId: 'MBshangyjhs00001', icon: 'i-lucide-briefcase-business' },
  { label: '合同协议', labelId: 'MBhetxy00001', icon: 'i-lucide-handshake' },
]
export const OFFICIAL_WRITING_TYPE_ID = TEMPLATE_TYPES[1]!.labelId
