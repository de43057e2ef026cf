import { get } from '../endpoint'

export const studentRewardsApi = {
  index: get('/sso-student#/student/studentRewards/index'),
  rewards_list: get('/sso-student#/student/studentRewards/rewards_list'),
}
