export { default as application } from '../components/application.vue'
export { default as findPage } from '../components/findPage.vue'
export { default as userHome } from '../components/userHome.vue'
