import { ref } from 'vue'
import { type InvoiceHeader, getCompanyHeaderAndTaxNumber, searchName } from '@/api/orders/order'
import { parseJson } from '@/utils/text/text'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { debounce } from '@/utils/state/timing'
import { getUserStorageKey } from '@/utils/calls/token'
import { createHandover } from '@/store/handovers'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { useSearchWords } from '@/utils/state/useSearchWords'
import { withToast } from '@/utils/calls/request'

/** The part of the company register's answer that this app reads. */
interface RegisterAnswer {
  Result?: { Data?: { Name: string }[] | null } | null
}

/** Finds companies by name while the user types, and fills in the invoice's header with the data that the register has about the chosen company. */
export function useCompanySearch(header: InvoiceHeader) {
  const names = ref<string[]>([])
  /** The names of companies that the user has chosen before. */
  const {
    words: formerNames,
    add,
    clear,
  } = useSearchWords(() => createHandover<string[]>(getUserStorageKey('invoiceSearchHistory')))
  const startRequest = trackLatestRequest()
  /** The data about the chosen company from the company register. */
  let registered: Partial<InvoiceHeader> = {}

  const search = debounce(async (isLatest: () => boolean) => {
    const answer = await searchName({ name: header.name }).catch(ignoreFailure)
    if (!isLatest()) return
    const found = answer?.code === 200 ? parseJson<RegisterAnswer>(answer.data, {}) : {}
    names.value = (found.Result?.Data ?? []).map(({ Name }) => Name)
  }, 500)

  /** Closes the list of companies. If the company register answers a search later, the answer is ignored. */
  function close() {
    startRequest()
    names.value = []
  }

  /**
   * Removes from the form what the company register has filled in, because it belongs to another company once the user has changed the
   * name. What the user has typed himself stays.
   */
  function removeRegistered() {
    if (header.name === registered.name) return
    for (const field of ['taxNumber', 'address'] as const) if (header[field] === registered[field]) header[field] = ''
    registered = {}
  }

  return {
    names,
    formerNames,
    close,
    clearFormerNames: clear,
    onNameInput() {
      const isLatest = startRequest()
      removeRegistered()
      if (header.name.length > 1) search(isLatest)
      else names.value = []
    },
    async choose(name: string) {
      close()
      const isLatest = startRequest()
      Object.assign(header, { name, taxNumber: '', address: '' })
      add(name)
      const answer = await getCompanyHeaderAndTaxNumber({ name }, withToast).catch(ignoreFailure)
      if (!isLatest() || answer?.code !== 200 || !answer.data) return
      const { creditCode, address } = answer.data
      registered = { name: answer.data.name || name, taxNumber: creditCode, address }
      Object.assign(header, {
        name: registered.name,
        taxNumber: header.taxNumber || creditCode || '',
        address: header.address || address || '',
      })
    },
  }
}
