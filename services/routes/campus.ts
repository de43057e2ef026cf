/*
 * Turns stored workflow instances into the rows of the lists for car, visitor, subsidy and lecture
 * hall requests, and serves the fixed choices that go with them. A list picks its instances by
 * kind number through `workflow.ofKind`, then gives them to `paged` together with a mapper that
 * builds one row. The small helpers at the top read the applicant, department and state, so that
 * the mappers agree on them. Field names differ from list to list, for example `state` for
 * subsidies but `status` for halls.
 */
import { ok, paged, routes, same } from '../http.ts'
import {
  cars,
  carTypes,
  checkCar,
  halls,
  nameOf,
  type Request,
  subsidyKinds,
  yesNo,
} from '../school/flows/campus.ts'
import { statusNames } from '../school/leaves.ts'

/** Cars, subsidies, lecture halls and visitors; the lists hold what the whole school has applied for. */
export default routes((school) => {
  const { workflow } = school
  type Instance = ReturnType<typeof workflow.ofKind>[number]
  const contact = ({ applicant: { name, phone } }: Instance) => ({ name, phone })
  // An applicant without a staff record gets an empty department name rather than an error.
  const department = ({ applicant }: Instance) => applicant.staff?.department.name ?? ''
  // The cast holds only for kinds whose subject is a `Request`; here it is used for kinds 29 and
  // 32.
  const stateOf = ({ subject }: Instance) => (subject as Request).state

  return {
    'GET dev /api/teacherVehicleCar/list': () => ok(cars),
    'GET dev /api/teacherVehicleType/list': () => ok(carTypes),
    'POST dev /api/teacherVehicle/verification': ({ params }) => {
      // The result is not used, so an objection to the car can reach the client only by being
      // thrown.
      checkCar(school, params)
      return ok()
    },
    'GET dev /api/teacherVehicle/index': ({ params }) =>
      paged(workflow.ofKind(same(params.type, 2) ? 22 : 21), params, (instance) => {
        const { in_id, form } = instance
        // `num` falls back to the number of vehicles only when it is null or undefined, so a
        // stored 0 stays 0. A car's `car_id` goes out as `vehicle_id` and is left out when missing
        // or 0: `{ car_id: 3 }` becomes `{ vehicle_id: 3 }`.
        const { vehicle_data, vehicle_name, starting_place, destination, start_time, end_time } = form
        return {
          in_id,
          teacher: contact(instance),
          dept_name: department(instance),
          ...{ starting_place, destination, start_time, end_time },
          content: form.content,
          remark: form.remark ?? '',
          num: form.num ?? vehicle_data.length,
          data: vehicle_data.map(({ car_id, ...car }: { car_id?: number }) => ({
            ...(car_id && { vehicle_id: car_id }),
            ...car,
          })),
          vehicle_type_name: vehicle_name,
        }
      }),

    'GET dev /api/teacherVisitorApply/index': ({ params }) => {
      // Filtering comes before paging, so pages are cut from the matches alone; without a name
      // every form matches, as any string includes ''. In the row, the form is spread after `id`
      // and `in_id` and would override them if it had fields of those names, while `teacher` comes
      // last and wins.
      const found = workflow.ofKind(26).filter(({ form }) => form.name.includes(params.name ?? ''))
      return paged(found, params, (instance) => ({
        id: 100000 + instance.in_id,
        in_id: instance.in_id,
        ...instance.form,
        teacher: contact(instance),
      }))
    },

    'GET sso-teacher /teacher/teacherSubsidyType/list': () => ok(subsidyKinds),
    'GET sso-teacher /teacher/teacherSubsidy/move_index': ({ params }) =>
      paged(workflow.ofKind(29, params.teacher_name), params, (instance) => ({
        in_id: instance.in_id,
        teacher: contact(instance),
        type_name: instance.form.type_name,
        dept: { name: department(instance) },
        state: stateOf(instance),
        state_name: statusNames[stateOf(instance)],
        price: instance.form.price,
        created_at: instance.filed,
      })),

    'GET sso-teacher /teacher/teacherConferenceHallConfig/list': () => ok(halls),
    'GET sso-teacher /teacher/teacherConferenceHall/index': ({ params }) =>
      paged(workflow.ofKind(32, params.teacher_name), params, (instance) => {
        // The defaults apply to undefined only; a stored null would go out as null.
        const { hall_config_id, is_screen, is_landscape, cause = '', remarks = '' } = instance.form
        return {
          in_id: instance.in_id,
          teacher: contact(instance),
          type_name: '',
          dept_name: department(instance),
          hall_config_name: nameOf(halls, hall_config_id),
          screen_name: yesNo(is_screen),
          landscape_name: yesNo(is_landscape),
          status: stateOf(instance),
          status_name: statusNames[stateOf(instance)],
          cause,
          remarks,
          created_at: instance.filed,
        }
      }),
  }
})
