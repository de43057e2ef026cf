import type { Permission } from '@/platform/permission'

/** What each permission is for, as the app stores want it said. */
export const authList: Record<Permission, { title: string; text: string }> = {
  WRITE_EXTERNAL_STORAGE: {
    title: '存储空间/照片权限申请说明',
    text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、保存相册、发布/分享、下载与客服沟通等场景中读取和写入相册和文件内容。',
  },
  ACCESS_FINE_LOCATION: {
    title: '地理位置权限申请说明',
    text: '便于应用程序可以提供基于位置的服务、用于考勤等功能。',
  },
  CAMERA: {
    title: '相机/摄像头权限申请说明',
    text: '便于您使用该功能拍照上传您的照片/视频及用于更换头像、保存相册、发布动态等场景中使用',
  },
  RECORD_AUDIO: {
    title: '麦克风权限申请说明',
    text: '便于您使用该功能进行录音、语音通话、发布语音、与客服语音沟通等场景中使用',
  },
  CALL_PHONE: {
    title: '拨打/管理电话权限申请说明',
    text: '便于您使用该功能联系平台、咨询客服等场景下使用',
  },
}
