/**
 * The assessment of teachers and that of classes are the same screens. All that differs is said here; a page of either
 * area only names its theme:
 *
 *     <ScoreList :theme="classTheme" />
 */
interface ThemeRecord {
  /** as services and menu routes call it */
  themeType: 1 | 2
  /** where the pages of the theme are */
  area: string
  menuTitle: string
  /** how a batch of scores is approved */
  flow_type: 27 | 28
}

export const teacherTheme = {
  themeType: 1,
  area: 'pages/assessmentNew',
  menuTitle: '教务考核',
  flow_type: 27,
} satisfies ThemeRecord

export const classTheme = {
  themeType: 2,
  area: 'pages/assessmentClass',
  menuTitle: '政教考核',
  flow_type: 28,
} satisfies ThemeRecord

export type Theme = typeof teacherTheme | typeof classTheme

/** For the pages that serve both: the theme that their route names. */
export const themeOf = (themeType: unknown): Theme | undefined =>
  [teacherTheme, classTheme].find((theme) => String(theme.themeType) === String(themeType))
