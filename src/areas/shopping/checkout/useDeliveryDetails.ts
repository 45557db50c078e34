import { lastContactDetails, pickedReceiverAddress } from '@/store/handovers'
import { reactive } from 'vue'
import { type ShipAddress, myAddressInfo, myAddressInfoPageList } from '@/api/account/address'
import { myDefaultAddress } from '@/api/shopping/shopping'
import { findContactProblem, deliveryWays, DeliveryWay } from '@/components/shopping/deliveryWays'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { pageUrl, whileHere } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { rememberFieldCorrection } from '@/utils/state/fieldCorrection'
import { tellUser, toast } from '@/utils/state/toast'

/** The buyer's address and contacts, which an order needs for its ways of delivery, and the problems with them. */
export function useDeliveryDetails(ways: DeliveryWay[]) {
  const contacts = reactive({ email: '', phone: '', offline: '', ...lastContactDetails.read() })
  const address = reactive({ id: '' as string | number, person: '', text: '', picked: false })
  /**
   * The message about a missing address or contact. `way` is the way of delivery that needs this address or contact. `focus` is the way of
   * delivery whose field gets the cursor.
   */
  const tip = reactive({ text: '', way: 0 as DeliveryWay | 0, focus: 0 as DeliveryWay | 0 })

  const problemOf = (way: DeliveryWay) =>
    findContactProblem(
      way,
      {
        [DeliveryWay.email]: contacts.email,
        [DeliveryWay.address]: address.id,
        [DeliveryWay.contact]: contacts.offline,
        [DeliveryWay.phone]: contacts.phone,
      }[way],
    )
  const wrongWay = () => ways.find(problemOf) ?? 0
  const check = useFormCheck(() => {
    const way = wrongWay()
    return way ? fieldProblem(deliveryWays[way].field, problemOf(way)) : undefined
  })
  function showTip(way: DeliveryWay | 0) {
    tip.way = way
    tip.text = way ? problemOf(way) : ''
  }
  /** Checks the contact for a way of delivery. To be called when the buyer leaves the field of this contact. */
  function checkContact(way: DeliveryWay) {
    tip.focus = 0
    if (problemOf(way)) showTip(way)
    else if (tip.way === way) showTip(0)
  }
  let addressLoad: Promise<void> | undefined
  /** Returns the receiver and the address as the screen shows them. */
  const shownAddress = () => `${address.person} ${address.text}`
  /**
   * Returns whether the address and the contacts are complete; otherwise `tip` says what is missing. If the address is still loading, the
   * function waits for it, and returns false if it has changed, because the buyer must see the address before he orders.
   */
  async function isComplete() {
    const addressBefore = shownAddress()
    await whileHere(addressLoad)
    if (shownAddress() !== addressBefore) {
      rememberFieldCorrection()
      return toast('请核对收货地址后再提交')
    }
    const wrong = wrongWay()
    showTip(wrong)
    tip.focus = wrong
    return check()
  }

  function setAddress(record?: Partial<ShipAddress>, picked = false) {
    const { addressProvince, addressCity, addressCounty, addressStreet, addressDetail } = record ?? {}
    address.id = record?.id ?? ''
    address.person = [record?.userName, record?.mobile].filter(Boolean).join(' ')
    address.text =
      (!picked && record?.detailedAddress) ||
      [addressProvince, addressCity, addressCounty, addressStreet, addressDetail].join('')
    address.picked = picked
    if (address.id && tip.way === DeliveryWay.address) showTip(0)
  }
  async function loadDefaultAddress() {
    const first = await myDefaultAddress()
    if (first.code !== 200) return tellUser(first)
    if (first.data?.detailedAddress) return setAddress(first.data)
    const all = await myAddressInfoPageList({ page: 1, limit: 10 })
    if (all.code !== 200) return tellUser(all)
    setAddress(all.data?.data?.[0])
  }
  /**
   * Loads the address when the page is shown. An address that the buyer has picked stays, unless he has deleted it in the address book
   * meanwhile.
   */
  async function renewAddress() {
    if (!ways.includes(DeliveryWay.address)) return
    const picked = pickedReceiverAddress.take()
    if (picked) return setAddress(picked, true)
    if (address.picked) {
      const { code, data } = await myAddressInfo({ id: address.id })
      if (code !== 200) return
      if (data) return setAddress(data, true)
    }
    await loadDefaultAddress()
  }
  const refreshAddress = () => (addressLoad = renewAddress().catch(ignoreFailure))
  const pickAddress = () =>
    uni.navigateTo({ url: pageUrl('/pages_potential_stores/deliveryAddress/deliveryAddress', { getAddress: true }) })

  return { contacts, address, shownAddress, tip, checkContact, isComplete, refreshAddress, pickAddress }
}
