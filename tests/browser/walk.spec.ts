/*
 * Opens the built pages as a parent, 25 to a test.
 */
import { test } from './support'
import { walk } from './walk'
import { mother } from '../support/people'

walk(test, 'a parent', mother)
