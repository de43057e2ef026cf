/*
 * Registers the refusal checks for pages 5, 11, 17 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(5)
