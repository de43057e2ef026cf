/*
 * Puts the row's teacher into the teacher store and then opens the analysis page for that row's
 * class and subject.
 */
import type { RankedClass } from '@/common/request/endpoints/entryApi'
import type { ClassStanding } from '@/common/request/endpoints/gradeResultApi'
import { useTeacherStore } from '@/common/store/modules/teacher'
import type { Id } from '@/common/types'
import { openPage } from '@/platform/pages'

/** How a class did in one subject of an exam. Names travel as JSON text. */
export function openClassAnalysis(
  examId: Id | undefined,
  row: RankedClass | ClassStanding,
  teacher?: string | null,
) {
  useTeacherStore().setTeacherInfo(row.teacher ?? {})
  // A missing name is sent as the text `null`, which parses back to null, whereas JSON.stringify
  // of undefined would give no text at all.
  return openPage('/pages/manage/classStstistics', {
    exam_config_id: examId,
    subject_id: row.subject_id,
    class: row.class,
    teacher: JSON.stringify(teacher ?? null),
    name: JSON.stringify(row.class_name ?? null),
    level: JSON.stringify(row.level_division_name ?? null),
    level_division_id: row.level_division_id,
  })
}
