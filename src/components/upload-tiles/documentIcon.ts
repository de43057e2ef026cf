import { fileOther, filePdf, filePicture, fileSheet, fileSlides, fileVideo, fileWord } from '@/static/img'

const icons: [RegExp, string][] = [
  [/^pdf$/, filePdf],
  [/^docx?$/, fileWord],
  [/^(xlsx?|csv)$/, fileSheet],
  [/^pptx?$/, fileSlides],
  [/^(png|jpe?g|gif|webp|bmp|heic|svg)$/, filePicture],
  [/^(mp4|mov|webm|avi|m4v)$/, fileVideo],
]

/** The icon of a document by the ending of its name. */
export function documentIcon(name: string) {
  const ending = name.split('.').pop()!.toLowerCase()
  return icons.find(([endings]) => endings.test(ending))?.[1] ?? fileOther
}
