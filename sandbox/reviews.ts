import { findPageCommentsByTarget, type ProductReview } from '@/api/store'
import { answer, open, pageOf } from './answers'
import { serviceOf } from './catalogue'
import { world } from './world'

const words = ['交付很快，沟通也耐心。', '比预期的细致，改了两次都没有怨言。', '解释得清楚，外行也能听懂。', '中规中矩，价格合适。', '第二次合作了，依然放心。']
const names = ['林先生', '小满', '王女士', '阿哲', '陈一帆']
/** Each service has 25, of every score. */
const reviews = world({
  full: () => ({ of: (service: number) => Array.from({ length: 25 }, (_, index): ProductReview => ({
    userId: index === 1 ? 1002 : 5000 + index, nickName: names[index % 5]!, headImg: '', star: index % 5 === 3 ? 3 : index % 3 ? 5 : 4, createTime: `2026-1${index % 2}-1${index % 9} 10:2${index % 9}`,
    content: words[(index + service) % 5]!, fileList: index % 6 ? [] : ['/files/works/0-1.jpg', '/files/works/1-1.jpg'],
  })) }),
  empty: () => ({ of: (_service: number): ProductReview[] => [] }),
})
const scoreOf = ({ star }: ProductReview) => star === 5 ? 3 : star === 4 ? 2 : 1

answer(findPageCommentsByTarget, ({ target, score = 0, ...page }) => {
  const all = serviceOf(target) ? reviews.of(Number(target)) : []
  const count = (wanted: number) => all.filter(review => scoreOf(review) === wanted).length
  return {
    commentList: pageOf(all.filter(review => !Number(score) || scoreOf(review) === Number(score)), page),
    commentNum: all.length, bestCommentNum: count(3), betterCommentNum: count(2), commonCommentNum: count(1),
  }
})
open(findPageCommentsByTarget)
