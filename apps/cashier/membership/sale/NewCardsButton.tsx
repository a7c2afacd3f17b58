/*
 * Offers to print cards for the people whom a cart has given a member number, and goes away after
 * one press. Who they are and how their cards print is left to printMemberCards; the only state
 * held here is whether the button was pressed.
 */
import { useState } from 'react';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { canPrintHere } from '../../printer/printSupport';
import { newMembersOf, printCards, printsCardsByItself } from './printMemberCards';

/** After a sale: new members may want a card, where none is printed by itself. */
export function NewCardsButton({ cart }: { cart: Cart }) {
  const t = useT();
  const [isDone, setDone] = useState(false);
  const people = newMembersOf(cart);
  // Where the outlet prints cards on sale, printMemberCards sends the same people's cards, so a
  // press here would print them twice.
  if (isDone || people.length === 0 || !canPrintHere() || printsCardsByItself(getTillOutlet()?.id ?? ''))
    return null;
  return (
    <GhostButton
      icon={I.IdCard}
      onPress={() => {
        printCards(people);
        setDone(true);
      }}
    >
      {t('mbr.sheet.printCard')}
    </GhostButton>
  );
}
