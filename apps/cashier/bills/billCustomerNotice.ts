import type { CartCustomer } from '../cart/cart';
import type { Translate } from '../i18n/translate';

/** Somebody at another till has changed whose bill it is. */
export function billCustomerNotice(t: Translate, customer: CartCustomer | null): string {
  if (!customer) return t('toast.memberDetached');
  const name = customer.name.trim();
  return name ? t('toast.customerFollowedTpl', { name }) : t('toast.customerFollowed');
}
