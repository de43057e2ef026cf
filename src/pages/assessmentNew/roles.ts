/** What a menu route says about the user of a page: whether they score or are scored, … */
export const ROLE_TYPE = { MANAGER: 'manager', TEACHER: 'teacher' }
/** … and whether there is something to do or to read. */
export const ACTION_TYPE = { ADD: 'add', INFO: 'info' }
