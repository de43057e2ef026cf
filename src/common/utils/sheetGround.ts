/**
 * The `overlay-props` of every sheet that has a button to close it. A tap on the dark ground closes the sheet, too; as a
 * second button, and one without a name, it would only confuse who hears the screen.
 */
export const sheetGround: object = { role: undefined, tabindex: undefined }
