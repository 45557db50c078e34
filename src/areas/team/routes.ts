import { page } from '@/utils/pages/page'
import type { TaskQuery } from './taskForm/useTaskForm'

/** The addresses of the pages in this area, each with the file that draws it. */
export default {
  'pages_potential_stores/addPosition/addPosition': page('positions.vue', '职位设置'),
  'pages_potential_stores/addTask/addTask': page<TaskQuery>('taskForm/taskForm.vue', '添加任务', {
    sample: { id: 7001 },
  }),
  'pages_potential_stores/addressBook/addressBook': page('contacts.vue', '通讯录'),
  'pages_potential_stores/adminSettings/adminSettings': page<{ index?: 5 | 8; title?: string }>(
    'shopSettings/shopSettings.vue',
    '店铺设置',
    { sample: { index: 8 } },
  ),
  'pages_potential_stores/departmentDetails/departmentDetails': page<{
    groupId: string | number
    id: string | number
    groupPId: string | number
    titleArr: string
  }>('departmentDetail.vue', '', { sample: { groupId: 1, id: 1, groupPId: 0, titleArr: '["知衡法律服务","诉讼部"]' } }),
  'pages_potential_stores/document/document': page<{ parentId?: string | number; title?: string }>(
    'files/files.vue',
    '文件资料',
    { sample: { parentId: 8003 } },
  ),
  'pages_potential_stores/msgDetail/msgDetail': page<{ labelId: string | number }>('notices/notices.vue', '消息详情', {
    sample: { labelId: '任务提醒' },
  }),
  'pages_potential_stores/performance/performance': page('performance/performance.vue', '绩效考核'),
  'pages_potential_stores/sectorSetup/sectorSetup': page('departmentForm.vue', '部门设置', {
    login: true,
    stored: {
      teamSetup: {
        type: 3,
        member: {
          type: 2,
          id: 4003,
          userId: 1303,
          groupId: 3,
          groupNameOrUserName: '王承宇',
          mobile: '13710001303',
          groupName: '市场部',
        },
      },
    },
  }),
  'pages_potential_stores/shopKeeper/shopKeeper': page('shopFigures.vue', '数据中心', {
    style: { enablePullDownRefresh: true },
  }),
  'pages_potential_stores/smallpage/smallpage': page('shopHome/shopHome.vue', '', {
    style: { enablePullDownRefresh: true },
  }),
  'pages_potential_stores/taskDetails/taskDetails': page<{ id: string | number }>(
    'taskDetail/taskDetail.vue',
    '任务详情',
    { sample: { id: 7001 } },
  ),
  'pages_potential_stores/taskManager/taskManager': page<{
    index?: number
    taskIds?: string
    userId?: string | number
  }>('tasks/tasks.vue', '任务管理'),
  'pages_potential_stores/viewDepartment/viewDepartment': page<{ groupId: string | number; titleArr: string }>(
    'departmentView.vue',
    '',
    {
      sample: {
        groupId: 1,
        titleArr: '["知衡法律服务","诉讼部"]',
      },
    },
  ),
  'pages_potential_stores/workTeam/workTeam': page('workTeam.vue', '工作团队'),
  'pages_potential_stores/workbench/workbench': page('workbench/workbench.vue', '工作台'),
}
