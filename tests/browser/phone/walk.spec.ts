import { walk } from '../walk'
import { test } from './phone'

walk(test, 'a teacher', '13800000001')
