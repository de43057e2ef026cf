import { test } from './support'
import { walk } from './walk'

walk(test, 'a parent', '13800000003')
