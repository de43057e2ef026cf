/*
 * Registers the refusal checks for pages 0, 6, 12 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(0)
