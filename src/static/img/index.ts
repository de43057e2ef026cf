// People
export { default as boy } from './boy.svg'
export { default as studentBoy } from './student-boy.svg'
export { default as studentGirl } from './student-girl.svg'
export { default as staff } from './jiaozhigong.svg'
export { default as student } from './student.svg'
export { default as person } from './person.svg'
export { default as department } from './department-icon.svg'
export { default as group } from './qunzuzhi1.svg'

// Tab bars
export { default as tabHome } from './tab-home.svg'
export { default as tabHomeSelected } from './tab-home-selected.svg'
export { default as tabContacts } from './tab-contacts.svg'
export { default as tabContactsSelected } from './tab-contacts-selected.svg'
export { default as tabMe } from './tab-me.svg'
export { default as tabMeSelected } from './tab-me-selected.svg'
export { default as tabPunch } from './tab-punch.svg'
export { default as tabPunchSelected } from './tab-punch-selected.svg'
export { default as tabApply } from './tab-apply.svg'
export { default as tabApplySelected } from './tab-apply-selected.svg'
export { default as tabStatistics } from './tab-statistics.svg'
export { default as tabStatisticsSelected } from './tab-statistics-selected.svg'

// Menu entries that the app itself adds to those of the server
export { default as menuMore } from './menu-more.svg'
export { default as menuLeave } from './menu-leave.svg'
export { default as menuReissue } from './menu-reissue.svg'
export { default as menuOvertime } from './menu-overtime.svg'
export { default as menuRegister } from './menu-register.svg'
export { default as menuProfile } from './menu-profile.svg'
export { default as menuApproval } from './menu-approval.svg'

// Banners, backgrounds, logo
export { default as logo } from './logo.svg'
export { default as signInBackground } from './sign-in-background.svg'
export { default as bannerStudent } from './banner-student.svg'

// Nothing to show
export { default as emptyData } from './empty-data.svg'
export { default as emptyMessages } from './nppics_new.svg'
export { default as emptyNews } from './empty-news.svg'
export { default as emptySearch } from './empty-search.svg'
export { default as networkFailure } from './network-failure.svg'
export { default as noFood } from './no_food.svg'
export { default as punchDone } from './punch-done.svg'
export { default as punchFree } from './punch-free.svg'
export { default as punchRest } from './punch-rest.svg'

// Pictures, videos, documents
export { default as picture } from './picture.svg'
export { default as videoCover } from './bg4.svg'
export { default as filePdf } from './file-pdf.svg'
export { default as fileWord } from './file-word.svg'
export { default as fileSheet } from './file-sheet.svg'
export { default as fileSlides } from './file-slides.svg'
export { default as filePicture } from './file-picture.svg'
export { default as fileVideo } from './file-video.svg'
export { default as fileOther } from './file-other.svg'

// Small icons
export { default as notice } from './message_icon.svg'
export { default as share } from './share.svg'
export { default as weChat } from './weixin.svg'
export { default as weChatMoments } from './pengyouquan.svg'
export { default as eye } from './eyes1.svg'
export { default as read } from './read.svg'
export { default as place } from './place.svg'
export { default as warning } from './warning.svg'
export { default as basicInformation } from './collection.svg'

// Assessment ranks
export { default as medalFirst } from './assessmentNew/icon1.svg'
export { default as medalSecond } from './assessmentNew/icon2.svg'
export { default as medalThird } from './assessmentNew/icon3.svg'
export { default as rankWarning } from './assessmentNew/icon-rank-warning.svg'
export { default as rankUp } from './assessmentNew/icon-rank-up.svg'
export { default as rankDown } from './assessmentNew/icon-rank-down.svg'
