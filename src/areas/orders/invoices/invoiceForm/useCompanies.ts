import { ref } from 'vue'
import { type InvoiceHeader, getCompanyHeaderAndTaxNumber, searchName } from '@/api/orders/order'
import { parseJson } from '@/utils/text/text'
import { debounce } from '@/utils/state/timing'
import { draftKey } from '@/utils/calls/token'
import { handover } from '@/store/handovers'
import { useSearchWords } from '@/utils/state/useSearchWords'
import { withToast } from '@/utils/calls/request'

interface Found {
  Result?: { Data?: { Name: string }[] | null } | null
}

/** Finds a company by its name and fills the invoice's header with what the register knows of it. Answers to former searches are dropped. */
export function useCompanies(header: InvoiceHeader) {
  const names = ref<string[]>([])
  /** Names that the user has chosen before. */
  const { words: former, add, clear } = useSearchWords(() => handover<string[]>(draftKey('invoiceSearchHistory')))
  let turn = 0
  /** What the register knows of the chosen company. */
  let known: Partial<InvoiceHeader> = {}

  const search = debounce(async (mine: number) => {
    const answer = await searchName({ name: header.name }).catch(() => undefined)
    if (mine !== turn) return
    const found = answer?.code === 200 ? parseJson<Found>(answer.data, {}) : {}
    names.value = (found.Result?.Data ?? []).map(({ Name }) => Name)
  }, 500)

  /** Closes the list of names, and drops an answer that is still on its way. */
  function close() {
    turn++
    names.value = []
  }

  /** Empties what the register had filled in, once the name is that of another company. What the user typed himself stays. */
  function forgetKnown() {
    if (header.name === known.name) return
    for (const field of ['taxNumber', 'address'] as const) if (header[field] === known[field]) header[field] = ''
    known = {}
  }

  return {
    names,
    former,
    close,
    forgetFormer: clear,
    typed() {
      turn++
      forgetKnown()
      if (header.name.length > 1) search(turn)
      else names.value = []
    },
    async choose(name: string) {
      close()
      const mine = turn
      Object.assign(header, { name, taxNumber: '', address: '' })
      add(name)
      const answer = await getCompanyHeaderAndTaxNumber({ name }, withToast).catch(() => undefined)
      if (mine !== turn || answer?.code !== 200 || !answer.data) return
      const { creditCode, address } = answer.data
      known = { name: answer.data.name || name, taxNumber: creditCode, address }
      Object.assign(header, {
        name: known.name,
        taxNumber: header.taxNumber || creditCode || '',
        address: header.address || address || '',
      })
    },
  }
}
