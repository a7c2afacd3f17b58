import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { ComponentType } from 'react';
import { createStore, useStore } from '../../platform/createStore';

export interface MemberCardProps {
  member: ListedCustomer;
  outletId: string;
  /** The member has bought something. */
  onChanged: () => void;
}

/** What other subjects know of a member, such as hours that were bought ahead. Each draws nothing where there is nothing. */
const cards = createStore<readonly ComponentType<MemberCardProps>[]>([], 'device');
export const useMemberCards = () => useStore(cards);
export const addMemberCard = (card: ComponentType<MemberCardProps>): void =>
  cards.set((known) => (known.includes(card) ? known : [...known, card]));
