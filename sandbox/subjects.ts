// every file with answers; a new subject adds its line
import './runtime'
import './login'
import './storage'
import './products'
import './addresses'
import './orders'
import './shopOffice'
import './comments'
