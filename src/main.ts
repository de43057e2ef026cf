import '@/platform/growingFields'
import { browserTrail } from '@/platform/pages'
import { start } from './start'

void start(document.querySelector('#app')!, browserTrail())
