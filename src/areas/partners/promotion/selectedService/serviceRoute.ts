/** `code`, the promotion code, and `id` belong to an entry of the cart. */
export interface ServiceRoute {
  serviceId: string | number
  dataType: string | number
  code?: string
  id?: string | number
}
