export interface QuestionKind {
  title: string
  icon: string
  /** Tells the user, before he takes the photo, what it should show. */
  note: string
  /**
   * The platform's number for this kind of question. Questions with formulas have no number: they are solved on a web page of the office
   * service.
   */
  type?: number
  /** The name of this kind of question in the platform's records of what users do. */
  key: string
}

/** Exam questions, which are answered from one photo. */
export const EXAM_QUESTION_KINDS: QuestionKind[] = [
  {
    title: '图形公式题',
    icon: 'i-lucide-sigma text-brand',
    note: '请单个题目拍一张清晰照片，拍照数学、物理、化学等学科的题目，特别是带有相应“公式”,“图形”的题目',
    key: 'PaiZhaoJieTi',
  },
  {
    title: '文本类题型',
    icon: 'i-lucide-book-open-text text-brand',
    note: '请单个题目拍一张清晰照片，拍照地理、生物等学科,但不包括含有“公式”,“图形”的题目',
    type: 1,
    key: 'PaiZhaoJieTi-001',
  },
  {
    title: '语文作文题',
    icon: 'i-lucide-pen-line text-brand',
    note: '请单个题目拍一张清晰照片，拍照中小学生作文题',
    type: 2,
    key: 'PaiZhaoJieTi-002',
  },
  {
    title: '英语作文题',
    icon: 'i-lucide-languages text-brand',
    note: '请单个题目拍一张清晰照片，拍照中小学生英语作文题',
    type: 3,
    key: 'PaiZhaoJieTi-003',
  },
]

/** Texts that are written about one or more photos. */
export const KINDS_OF_TEXTS_ABOUT_PHOTOS: QuestionKind[] = [
  {
    title: '拍景写日记',
    icon: 'i-lucide-trees text-ok',
    note: '请就景色、景观、花草树木等，拍一张或者多张清晰照片',
    type: 1,
    key: 'PaiZhaoJieTi-004',
  },
  {
    title: '拍人写描述',
    icon: 'i-lucide-user-round text-ok',
    note: '请就人物形象，拍一张或者多张清晰照片',
    type: 2,
    key: 'PaiZhaoJieTi-005',
  },
  {
    title: '拍物写说明',
    icon: 'i-lucide-package text-ok',
    note: '请就物品、物件等，拍一张或者多张清晰照片',
    type: 3,
    key: 'PaiZhaoJieTi-006',
  },
  {
    title: '拍食品写健康',
    icon: 'i-lucide-salad text-ok',
    note: '请就食物、食品，拍一张或者多张清晰照片',
    type: 4,
    key: 'PaiZhaoJieTi-007',
  },
]
