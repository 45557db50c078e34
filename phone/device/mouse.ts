/** Runs in each page of the simulated phone when the computer has a mouse, so that the mouse and the wheel work as in the web edition. */
import '../../src/platform/computer.web'
import { installWheelAndKeyScrolling } from '../../src/utils/pages/wheel'

installWheelAndKeyScrolling()
