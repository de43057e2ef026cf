/*
 * Registers the refusal checks for pages 3, 9, 15 and onwards.
 */
import { refuseEach } from './refuseEach'

refuseEach(3)
