import { PartnerStanding } from '@/api/account/user'
import { pageUrl } from '@/utils/pages/page'

/** The app has two versions of the marketing centre. They work alike, but their pages have different addresses, which are listed here. */
export const marketingCentrePageUrls = {
  first: {
    home: pageUrl('/pages_invoice/marketingCenter/marketingCenter'),
    products: pageUrl('/pages_invoice/promoteProduct/promoteProduct'),
    purchase: pageUrl('/pages_invoice/cityPromotion/cityPromotion'),
    invite: pageUrl('/pages_invoice/InviteUser/InviteUser'),
    /** The pages about the rights of a partner, one for each role. */
    rights: {
      [PartnerStanding.internal]: pageUrl('/pages_invoice/superPartner/superPartner'),
      [PartnerStanding.city]: pageUrl('/pages_invoice/cityPartner/cityPartner'),
      [PartnerStanding.promoter]: pageUrl('/pages_invoice/masterPartner/masterPartner'),
    },
  },
  second: {
    home: pageUrl('/pages_marketing/marketing/marketing'),
    products: pageUrl('/pages_marketing/generalization/generalization'),
    purchase: pageUrl('/pages_marketing/cityPromotion/cityPromotion'),
    rights: {
      [PartnerStanding.internal]: pageUrl('/pages_marketing/superPartner/superPartner'),
      [PartnerStanding.city]: pageUrl('/pages_marketing/cityPartner/cityPartner'),
      [PartnerStanding.promoter]: pageUrl('/pages_marketing/masterPartner/masterPartner'),
    },
  },
}
export type MarketingCentreGeneration = keyof typeof marketingCentrePageUrls
export type PartnerRole = keyof (typeof marketingCentrePageUrls)['first']['rights']
