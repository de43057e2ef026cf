import { computed, reactive, ref } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { chooseFirst } from '@/common/use/chooseFirst'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { holds, isGiven, isSame, withId } from '@/common/utils/same'
import { usePage } from '@/platform/pages'

interface Options {
  classes?: 'classApi.list' | 'archivesApi.teacherClasses'
  /** further parameters of the list of classes */
  ofClasses?: object
  exams?: 'entryApi.getExam' | 'entryApi.exam_config_class_list'
  /** further parameters of the list of subjects; false: the screen has no subject */
  subjects?: object | false
  /** the subject stays after another choice of this kind, where the new list holds it */
  subjectStays?: 'class' | 'exam'
  /** a class without exams has subjects all the same */
  examless?: boolean
}

/**
 * A class of the signed-in teacher, one of the exams that it sits and one of their subjects. Each begins with the first
 * of its list; another class keeps the exam where it sits that, too. `show` runs once the choice stands, also when there
 * is nothing to choose, so that no figures of a former choice stay; it hears "subject" when nothing else has changed.
 *
 *     const choice = useExamChoice(show, { subjectStays: 'exam' })
 *     onOpen(choice.load)
 *     <ExamChoice :choice="choice" />
 */
export function useExamChoice(
  show: (changed?: 'subject') => unknown,
  {
    classes: classList = 'classApi.list',
    ofClasses = {},
    exams: examList = 'entryApi.getExam',
    subjects: more = {},
    subjectStays,
    examless = false,
  }: Options = {},
) {
  const { school_id } = useUserStore().userInfo
  const classId = ref<Id>()
  const examId = ref<Id>()
  const subjectId = ref<Id>()
  const chosen = { classId, examId, subjectId }
  /** Chosen last. It counts again once a list that could not be loaded has come, also after the phone has closed the page. */
  const last = reactive<{ [K in keyof typeof chosen]?: Id }>({})
  usePage().keepChoice('exam', last)
  const settling = ref(false)
  const classes = useAnswer(classList, () => ({ type: 1, ...ofClasses }))
  const exams = useAnswer(examList, () => ({ class_id: classId.value, school_id }))
  const subjects = useAnswer('entryApi.getSubject', () => ({
    class_id: classId.value,
    type: 1,
    exam_config_id: examId.value,
    ...more,
  }))

  /** Another class or exam begins with its first subject, unless that stays. */
  function remember(name: keyof typeof chosen, id?: Id, after: Options['subjectStays'] = 'class') {
    if (!isSame(last[name], id) && subjectStays !== after) last.subjectId = undefined
    last[name] = id
  }
  /** Asks for a list and chooses from it; false when a later choice has taken over. */
  async function choose(list: Answer<Option[]>, name: keyof typeof chosen) {
    settling.value = true
    const id = chosen[name]
    if ((await chooseFirst(list, id, () => last[name])) === undefined) {
      if (list.loading) return false
      // What could not be loaded is no choice, nor what was picked from the former list and is not in this one.
      if (!list.failed && holds(list.data, id.value)) return false
      id.value = list.failed ? undefined : list.data?.[0]?.id
    }
    if (!list.failed) remember(name, id.value)
    return true
  }

  async function load() {
    if (await choose(classes, 'classId')) await loadExams()
  }
  async function loadExams() {
    if (!isGiven(classId.value)) return leaveEmpty()
    if (await choose(exams, 'examId')) await loadSubjects()
  }
  async function loadSubjects() {
    if (!more) return stand()
    if (!isGiven(examId.value) && (!examless || exams.failed)) return leaveEmpty()
    if (await choose(subjects, 'subjectId')) await stand()
  }
  function leaveEmpty() {
    subjectId.value = undefined
    subjects.clear()
    if (!isGiven(classId.value)) examId.value = undefined
    return stand()
  }
  const takeSubject = (id: Id) => void (subjectId.value = last.subjectId = id)
  function stand(changed?: 'subject') {
    settling.value = false
    return show(changed)
  }
  classes.retry = load
  exams.retry = loadExams
  subjects.retry = loadSubjects

  return reactive({
    classId,
    examId,
    subjectId,
    classes,
    exams,
    subjects,
    hasSubject: !!more,
    /** a choice is still being settled: the figures on the page belong to the former one */
    settling,
    className: computed(() => withId(classes.data, classId.value)?.name ?? ''),
    load,
    chooseClass({ id }: Option) {
      classId.value = id
      remember('classId', id)
      return loadExams()
    },
    chooseExam({ id }: Option) {
      examId.value = id
      remember('examId', id, 'exam')
      return loadSubjects()
    },
    chooseLatestExam() {
      examId.value = last.examId = undefined
      return loadExams()
    },
    chooseSubject({ id }: Option) {
      takeSubject(id)
      return stand(settling.value ? undefined : 'subject')
    },
    takeSubject,
  })
}
export type ExamChoice = ReturnType<typeof useExamChoice>
