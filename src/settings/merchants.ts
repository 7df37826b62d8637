export interface Merchant {
  id: number
  name: string
  iconUrl: string
  description: string
}

/** Merchants that issue their own points. These are placeholders until the real data is known. */
export const merchants: readonly Merchant[] = [
  {
    id: 102,
    name: '澄怀艺术中心',
    iconUrl: '/static/navModule/static/images/huiyuan/huiyuan3.png',
    description:
      '上海澄怀艺术中心有限公司，成立于2016年5月18日，注册地址为上海市黄浦区澄怀路66号，经营范围包括艺术品展览、销售、收藏咨询及文化活动策划。中心由澄怀艺术发展协会指导，负责藏品征集、展览组织和艺术普及，并为持有本中心积分的藏家提供预约、兑换及投票服务。',
  },
]

/** Shops that accept the platform's points online. */
export const partnerShops: readonly string[] = ['澄怀艺术中心', '听雨堂', '临江画廊']
