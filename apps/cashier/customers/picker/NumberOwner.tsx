import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useSyncExternalStore } from 'react';
import { findNumberOwner, subscribeCustomers } from '../../api/customers/customersCache';
import { useT } from '../../i18n/I18nProvider';
import { MemberOffer } from './MemberOffer';

/**
 * Below a number that is a member's, where nobody has chosen one. It only asks: sons give their mother's number, and only
 * who speaks with them knows who comes.
 */
export function NumberOwner({ phone, onPick }: { phone: string; onPick: (member: ListedCustomer) => void }) {
  const t = useT();
  const member = useSyncExternalStore(subscribeCustomers, () => findNumberOwner(phone));
  if (!member) return null;
  return (
    <MemberOffer
      label={t('customerSearch.sameNumberTpl', { name: member.name.trim() || t('customerSearch.unnamed') })}
      onPick={() => onPick(member)}
    />
  );
}
