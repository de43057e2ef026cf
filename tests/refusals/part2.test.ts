/*
 * Registers the refusal checks for pages 1, 7, 13 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(1)
