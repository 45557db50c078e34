// every file with answers; a new subject adds its line
import './runtime'
import './login'
