/**
 * For `overlay-props` of a sheet that has a button to close it: to a screen reader the dark ground around it is none, as
 * it would be one without a name.
 */
export const sheetGround: object = { role: undefined, tabindex: undefined }
