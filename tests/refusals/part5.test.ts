/*
 * Registers the refusal checks for pages 4, 10, 16 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(4)
