import '@/platform/growingFields'
import { keepFiles } from '@/platform/offline'
import { browserTrail } from '@/platform/pages'
import { start } from './start'

// The first opening has the line to itself.
void start(document.querySelector('#app')!, browserTrail()).then(() => setTimeout(keepFiles, 1000))
