export { default as application } from '@/areas/home/appCentre/application.vue'
export { default as findPage } from './discover/findPage.vue'
export { default as userHome } from './mine/userHome.vue'
