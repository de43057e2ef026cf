/*
 * Registers the refusal checks for pages 2, 8, 14 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(2)
