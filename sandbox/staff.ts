// the platform's staff, who decide about whatever waits for them; tests decide for themselves
import { companies } from './account/profile'
import { ledger } from './funds/ledger'
import { approvePosition, positions } from './jobs/positions'
import { invoices, issueInvoice } from './orders/invoices'
import { pay } from './orders/orders'
import { transfers } from './orders/platformOrder'
import { commissions, payOut } from './partners/commissions'
import { decideOnPartners } from './partners/marketing'
import { approve, listings } from './shop/listings'

export function decide() {
  for (const { productId, state } of listings.rows) if (state === 'underReview') approve(productId)
  for (const { productId, state } of positions.rows) if (state === 'review') approvePosition(productId)
  for (const { id, file } of invoices.applications) if (!file) issueInvoice(id, 'pdf')
  for (const { id, orderStatus } of commissions.withdrawals) if (!orderStatus) payOut(id)
  for (const application of ledger.applications) if (!application.status) application.status = 1
  for (const company of Object.values(companies.of))
    if (company.enterpriseAuthenticationStatus === 1) company.enterpriseAuthenticationStatus = 2
  decideOnPartners()
  transfers().forEach(pay)
}
