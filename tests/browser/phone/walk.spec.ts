/*
 * Runs the shared walk as the head, on the phone's `test`.
 */
import { walk } from '../walk'
import { test } from './phone'
import { head } from '../../support/people'

walk(test, 'a teacher', head)
