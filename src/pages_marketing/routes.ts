import { later } from '@/utils/page'

export default {
  'allCityDetails/allCityDetails': later(),
  'cityPromotion/cityPromotion': later(),
}
