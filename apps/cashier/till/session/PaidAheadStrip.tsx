/*
 * Sums up a customer's stamps, sessions and membership as a list of short phrases and shows them
 * in one pressable row. The phrases are worked out afresh at each render from the cart, the lots,
 * the outlet's members and the stamp card; only whether the sheet is open is kept as state. Two
 * phrases are visible and the rest become a count, while the label for screen readers holds them
 * all. Without a customer, an outlet or a phrase, nothing is drawn.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { stampRewardMinor } from '../../cart/stampReward';
import { dueOf, getTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { memberDay } from '../../membership/members/memberDay';
import { lastDayOf, pickDoorRow } from '../../membership/members/pickDoorRow';
import { useOutletMembers } from '../../membership/members/useOutletMembers';
import { useStampCard } from '../../packs/useStampCard';
import { PaidAheadSheet } from './PaidAheadSheet';
import { useLotsLeft } from './useCovered';

/** Above the lines: all that the customer has paid ahead, in one row that leads to it. */
export function PaidAheadStrip() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const customer = useCart((cart) => cart.customer);
  const { rowsFor, clock } = useOutletMembers(outlet, checkinNavShown(outlet));
  const lots = useLotsLeft();
  const { knownItemsById } = useCatalog();
  const card = useStampCard(outlet, customer?.id);
  // What the chosen stamp reward takes off, worked out from the cart's present totals and what is
  // due. It is 0 both when no reward is chosen and when the chosen one comes to nothing, and the
  // code below treats the two alike.
  const reward = useCart((cart) => {
    if (!cart.stampReward) return 0;
    const totals = getTotals(cart);
    return stampRewardMinor(cart, dueOf(cart, totals), totals);
  });
  // This sheet is opened by local state and not through openSheet, so it can be closed only by the
  // onClose handed to it.
  const [isOpen, setOpen] = useState(false);
  // React needs the same hooks in the same order at every render, so a new hook belongs above this
  // return. Below it, customer and outlet are known to be there.
  if (!customer || !outlet) return null;
  const today = businessToday(clockNow(), clock);
  const rows = rowsFor(customer.id);
  const member = pickDoorRow(rows, today);
  // Sessions left for each item, added up over all lots: one active lot with 3 haircuts and
  // another with 2 give a single phrase with 5. The Map keeps the order in which items were first
  // met, and so do the phrases.
  const left = new Map<string, number>();
  for (const { status, contents } of lots) {
    // A lot that isn't active counts as having no contents. Items with no sessions left never
    // enter the map, so no phrase says 0.
    for (const { content_item_id: id, sessions_left } of status === 'active' ? contents : []) {
      if (sessions_left > 0) left.set(id, (left.get(id) ?? 0) + sessions_left);
    }
  }
  // Holds one phrase or none, so that it can be spread into the list at either end: first when the
  // card is ready, last while it is still filling. Once a reward takes money off, the phrase with
  // that amount replaces it.
  const stamps =
    card && reward === 0
      ? [
          t(card.status.ready ? 'stamp.chipReady' : 'stamp.chip', {
            n: card.status.filled,
            of: card.program.stamps_required,
          }),
        ]
      : [];
  // What can be had now comes first.
  const said = [
    ...(card?.status.ready ? stamps : []),
    ...(reward > 0 ? [t('stamp.paysTpl', { amount: formatIDR(reward) })] : []),
    ...[...left].map(([id, n]) =>
      t('paketSesi.chip', { name: pickName(knownItemsById.get(id) ?? {}, locale), n }),
    ),
    ...(member
      ? [
          member.ends_on < today
            ? t('mbr.for.status.expired', { end: memberDay(member.ends_on, locale) })
            : t('mbr.door.planUntil', {
                plan: member.plan_name,
                date: memberDay(lastDayOf(member, rows), locale),
              }),
        ]
      : []),
    ...(card?.status.ready ? [] : stamps),
  ];
  // With five phrases the row shows two and then +3; with one or two there is no count.
  if (said.length === 0) return null;
  return (
    <>
      <Press
        label={said.join(', ')}
        onPress={() => setOpen(true)}
        style={[styles.strip, { backgroundColor: theme.chip }]}
        testID="paid-ahead"
      >
        <I.Layers size={18} color={theme.textSub} />
        <Text numberOfLines={1} style={styles.text}>
          {said.slice(0, 2).join(' · ')}
        </Text>
        {said.length > 2 && <SubText style={styles.more}>+{said.length - 2}</SubText>}
        <I.Chevron size={16} color={theme.textMuted} />
      </Press>
      {isOpen && <PaidAheadSheet customer={customer} outlet={outlet} onClose={() => setOpen(false)} />}
    </>
  );
}

/**
 * The text takes the width that is left over, so a long phrase is cut short before it can push out
 * the count and the chevron.
 */
const styles = StyleSheet.create({
  strip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 4,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  more: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
