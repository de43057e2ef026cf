/** Accounts of the local school, by who they are. Each signs in with the code 1234. */

/** 林之远 leads the Chinese teachers and a class, and has two children at the school. */
export const head = '13800000001'
/** 江晚晴 decides after `head`, and has the day off. */
export const principal = '13800000002'
/** 白晚秋, the mother of one child. */
export const mother = '13800000003'
/** 沈见山 teaches mathematics; his account has not yet said whether it is staff or family. */
export const newAccount = '13800000004'
/** 叶轻舟 teaches Chinese without a class of her own, and sees no phone numbers. */
export const teacher = '13800000005'
/** 江一帆 teaches Chinese, too. */
export const colleague = '13900000105'
