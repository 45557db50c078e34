import { env } from '@/env'

interface Licence {
  title: string
  pictures: string[]
  notice?: string
}
const licence = (title: string, ...files: string[]): Licence => ({
  title,
  pictures: files.map(file => env.ALI_CLOUD.OSS.yxUrl + file),
})

/** The `type` in the address of a licence's page is its position in this list, counted from 1. */
export const licences = [
  licence('营业执照', 'yingyezhizhaoImg.png'),
  licence('广播电视节目制作经营许可证', 'GDxukezhengImg.jpg'),
  licence('增值电信业务经营许可证ICP', 'yingyexukezhengImg_ICP.jpg'),
  licence('增值电信业务经营许可证EDI', 'yingyexukezhengImg_EDI.png'),
  licence('增值电信业务多方通讯经营许可证', 'duofangtongxinxukezhengImg.jpg'),
  licence('备案资质', 'beianImg_APP.png'),
  licence('计算机软件著作权', 'zhuzuoquanImg.png'),
  licence('安全评估报告', 'anquanpingguImg.png'),
  {
    ...licence(
      '服务算法说明',
      'service_algorithm_filing.jpg',
      'service_algorithm_filing2.jpg',
      'service_algorithm_filing3.jpg',
    ),
    notice: '本平台的深度合成服务由外部人工智能服务商依合同提供，所用算法已由该服务商完成备案。',
  },
]
