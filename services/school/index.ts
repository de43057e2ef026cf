import { makeCalendar } from './calendar.ts'
import { makeClasses } from './classes.ts'
import { makeDepartments } from './departments.ts'
import { makeDynamics } from './dynamics.ts'
import { makeFiles } from './files.ts'
import { fileExamples } from './flows/examples.ts'
import { leaveFlows } from './flows/leave.ts'
import { staffFlows } from './flows/staff.ts'
import { makeForms } from './forms.ts'
import { makeLeaves } from './leaves.ts'
import { makeMenus } from './menus.ts'
import { makeNews } from './news.ts'
import { makeRecipes } from './recipes.ts'
import { makeSignIns } from './signIns.ts'
import { makeStaff } from './staff.ts'
import { makeStudents } from './students.ts'
import { makeTimetable } from './timetable.ts'
import { makeWorkflow } from './workflow.ts'

/**
 * The school in memory. Each room keeps one kind of record with the small functions that go with it;
 * a room that needs others gets them handed in, so later rooms stand below the ones they use.
 */
export class School {
  /** The school's own id: `school_id` of everybody in it. */
  readonly id = 86
  readonly name = '羽桥实验学校'
  readonly calendar = makeCalendar()
  readonly files = makeFiles()
  readonly departments = makeDepartments()
  readonly staff = makeStaff(this.departments)
  readonly classes = makeClasses(this.staff)
  readonly students = makeStudents(this.classes, this.calendar)
  readonly timetable = makeTimetable(this.calendar, this.classes)
  readonly forms = makeForms(this.departments)
  readonly signIns = makeSignIns(this.staff, this.students)
  readonly workflow = makeWorkflow(this.staff)
  readonly leaves = makeLeaves()
  readonly menus = makeMenus(this.files)
  readonly news = makeNews(this.files)
  readonly recipes = makeRecipes(this.calendar, this.files)
  readonly dynamics = makeDynamics(this.classes, this.students, this.recipes, this.files)

  constructor() {
    leaveFlows(this.workflow, this.leaves, this.staff)
    staffFlows(this.workflow, this.staff, this.files)
    fileExamples(this.workflow, this.staff, this.files)
  }
}
