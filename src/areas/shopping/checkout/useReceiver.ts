import { lastContacts, pickedReceiver } from '@/store/handovers'
import { reactive } from 'vue'
import { type ShipAddress, myAddressInfo, myAddressInfoPageList } from '@/api/account/address'
import { myDefaultAddress } from '@/api/shopping/shopping'
import { contactProblem, deliveryWays, DeliveryWay } from '@/components/shopping/deliveryWays'
import { onNextOwner } from '@/services/session/signals'
import { pageUrl } from '@/utils/pages/page'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { noteCorrection } from '@/utils/state/justCorrected'
import { tell, toast } from '@/utils/state/toast'

/** The address and the contacts that an order's ways of delivery need, with what is wrong about them. */
export function useReceiver(ways: DeliveryWay[]) {
  const nobody = { email: '', phone: '', offline: '' }
  const contacts = reactive({ ...nobody, ...lastContacts.read() })
  const address = reactive({ id: '' as string | number, person: '', text: '', picked: false })
  /** `focus`: the field that the cursor goes to. */
  const tip = reactive({ text: '', way: 0 as DeliveryWay | 0, focus: 0 as DeliveryWay | 0 })

  const problemOf = (way: DeliveryWay) =>
    contactProblem(
      way,
      {
        [DeliveryWay.email]: contacts.email,
        [DeliveryWay.address]: address.id,
        [DeliveryWay.contact]: contacts.offline,
        [DeliveryWay.phone]: contacts.phone,
      }[way],
    )
  const wrongWay = () => ways.find(problemOf) ?? 0
  const check = useProblems(() => {
    const way = wrongWay()
    return way ? problem(deliveryWays[way].field, problemOf(way)) : undefined
  })
  function showTip(way: DeliveryWay | 0) {
    tip.way = way
    tip.text = way ? problemOf(way) : ''
  }
  /** Runs when the field of a contact is left. */
  function judge(way: DeliveryWay) {
    tip.focus = 0
    if (problemOf(way)) showTip(way)
    else if (tip.way === way) showTip(0)
  }
  let arriving: Promise<void> | undefined
  /** The address as the screen shows it. */
  const shownAddress = () => `${address.person} ${address.text}`
  /** Tells whether nothing is missing; else the tip says what. An address that is on its way is waited for, and seen before it is ordered to. */
  async function isComplete() {
    const seen = shownAddress()
    await arriving
    if (shownAddress() !== seen) {
      noteCorrection()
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
    if (first.code !== 200) return tell(first)
    if (first.data?.detailedAddress) return setAddress(first.data)
    const all = await myAddressInfoPageList({ page: 1, limit: 10 })
    if (all.code !== 200) return tell(all)
    setAddress(all.data?.data?.[0])
  }
  /** A picked address stays, unless it has been deleted in the address book meanwhile. */
  async function renewAddress() {
    if (!ways.includes(DeliveryWay.address)) return
    const picked = pickedReceiver.take()
    if (picked) return setAddress(picked, true)
    if (address.picked) {
      const { code, data } = await myAddressInfo({ id: address.id })
      if (code !== 200) return
      if (data) return setAddress(data, true)
    }
    await loadDefaultAddress()
  }
  const refreshAddress = () => (arriving = renewAddress().catch(() => {}))
  /** Nothing goes to where the buyer before wanted it. */
  onNextOwner(() => {
    Object.assign(contacts, nobody)
    setAddress()
    showTip(0)
    refreshAddress()
  })
  const pickAddress = () =>
    uni.navigateTo({ url: pageUrl('/pages_potential_stores/deliveryAddress/deliveryAddress', { getAddress: true }) })

  return { contacts, address, shownAddress, tip, judge, isComplete, refreshAddress, pickAddress }
}
