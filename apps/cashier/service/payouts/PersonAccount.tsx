/*
 * Shows one person's account and pays it out, in full with one button or in part through a number
 * pad. The balance comes in from the list, while the lines that explain it are fetched here. Both
 * ways of paying run through give, which asks usePayOne to pay and says whether the money leaves
 * the drawer. A drawer that holds too little brings up a warning but doesn't block the payment.
 * Tapping an earlier payout opens the sheet that undoes it.
 */
import type { PersonAccount as Account, StaffPayout } from '@meradin/wire/service/staffPayouts';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchPersonAccount, type PayoutBalance } from '../../api/service/staffPayouts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtCount } from '../../kit/format/count';
import { dayTime } from '../../kit/format/days';
import { fmtColumn, fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCashCountBlind } from '../../shift/cashCount';
import type { ServicePerson } from '../people/useServiceStaff';
import { UndoPayoutSheet } from './UndoPayoutSheet';
import { useAdvanceOf } from './useAdvanceOf';
import { useMenuName } from './useMenuName';
import { usePayOne } from './usePayOne';
import type { Payouts } from './usePayouts';

/**
 * Handed to pay as a yes or no: 'drawer' is true, 'outside' is false.
 */
export type PaidFrom = 'drawer' | 'outside';

/** What somebody gets, what it is made of, and the button that pays it. */
export function PersonAccount(props: {
  person: ServicePerson;
  balance: PayoutBalance;
  payouts: Payouts;
  /** Where the money comes from; null until somebody has said so. */
  source: PaidFrom | null;
  onSource: (source: PaidFrom) => void;
  onEdit: () => void;
  /** A page around it has their name. */
  isBare: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { person, balance, payouts } = props;
  // May be negative, when somebody was paid more than they earned. The label then changes to
  // overpaid and the sum is shown without its minus.
  const { owed_minor: owed } = balance;
  // Where the cash count is blind, the drawer's content must not show up here either, so it is
  // treated as unknown below.
  const isBlind = useCashCountBlind(useTillPairing()?.outletId ?? '');
  const { pay, isBusy, hasDrawer, worksHere } = usePayOne(person, balance, payouts);
  const advance = useAdvanceOf(person);
  // Whoever isn't in the shift may be far from its drawer.
  const usual = worksHere ? 'drawer' : 'outside';
  // Whether the pad for another amount is open.
  const [isTyping, setTyping] = useState(false);
  // Without a drawer the answer is 'outside', even if 'drawer' was chosen earlier for somebody
  // else. Otherwise the choice counts, and the usual place until there is one.
  const source = hasDrawer ? (props.source ?? usual) : 'outside';
  // Null means unknown or not to be shown, which is different from an empty drawer. A drawer at
  // -5.000 counts as 0, so that no negative sum is displayed.
  const drawer = isBlind || payouts.drawer === null ? null : Math.max(0, payouts.drawer);
  // True requires a known drawer, which is why the texts below may use drawer without checking for
  // null. With 40.000 in the drawer, 50.000 lacks and 40.000 doesn't.
  const lacks = (amount: number) => source === 'drawer' && drawer !== null && amount > drawer;
  // The pad closes once pay reports success. After a failure it stays open, so the payment can be
  // tried again from there.
  const give = async (amount: number) => {
    if (await pay(amount, source === 'drawer')) setTyping(false);
  };

  // Made once because its place varies: in the head when a page around it has the name, below the
  // head otherwise.
  const label = <SubText style={styles.label}>{t(owed < 0 ? 'payouts.overpaid' : 'payouts.owed')}</SubText>;
  // The tabs for the source appear only with a drawer, and their note only when its content may be
  // known. With nothing owed the pay button is gone, and the button for another amount stretches
  // over the whole row, so paying ahead remains possible.
  return (
    <View style={styles.pane}>
      <View style={[styles.head, props.isBare && styles.bare]}>
        {props.isBare ? (
          label
        ) : (
          <Text role="heading" numberOfLines={1} style={styles.name}>
            {person.name}
          </Text>
        )}
        <IconButton
          icon={I.More}
          size={22}
          label={t('staff.editTpl', { name: person.shortName })}
          onPress={props.onEdit}
          style={styles.more}
        />
      </View>
      {!props.isBare && label}
      <Rupiah amount={Math.abs(owed)} style={styles.owed} symbolColor={theme.textSub} />
      <ScrollView style={styles.lines}>
        <AccountLines person={person} balance={balance} payouts={payouts} />
      </ScrollView>
      <View style={styles.foot}>
        {lacks(owed) && (
          <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
            {t('till.drawerLacksTpl', { amount: fmtIDR(drawer!) })}
          </Text>
        )}
        {!hasDrawer && owed > 0 && <SubText style={styles.note}>{t('payouts.noShift')}</SubText>}
        {hasDrawer && (
          <SegmentedTabs
            fullWidth
            segments={[
              {
                id: 'drawer',
                label: t('payouts.fromDrawer'),
                ...(drawer !== null && { note: fmtNum(drawer) }),
              },
              { id: 'outside', label: t('payouts.outside') },
            ]}
            value={source}
            onChange={props.onSource}
          />
        )}
        {advance > 0 && (
          <Text style={[styles.note, { color: theme.tonesGold.fg }]}>
            {t('payouts.advanceTpl', { amount: fmtIDR(advance) })}
          </Text>
        )}
        <View style={styles.buttons}>
          <GhostButton
            disabled={isBusy}
            onPress={() => setTyping(true)}
            style={owed > 0 ? undefined : styles.fill}
          >
            {t('payouts.otherAmount')}
          </GhostButton>
          {owed > 0 && (
            <PrimaryCta
              label={t('payouts.payTpl', { amount: fmtIDR(owed) })}
              busy={isBusy}
              onPress={() => void give(owed)}
              style={styles.fill}
            />
          )}
        </View>
      </View>
      <PadEntrySheet
        open={isTyping}
        onClose={() => setTyping(false)}
        title={t('payouts.payWhoTpl', { name: person.shortName })}
        subtitle={t(source === 'drawer' ? 'payouts.fromDrawer' : 'payouts.outside')}
        primaryLabel={t('payouts.pay')}
        busy={isBusy}
        liveLine={(text) => {
          // An empty pad reads as 0 and gives no line. The lacking drawer goes before the hint on
          // paying ahead. Owed 50.000 and typed 70.000 gives 20.000 ahead; with -10.000 owed the
          // debt counts as 0, so a typed 5.000 is ahead in full.
          const amount = Number(text);
          if (lacks(amount)) return t('till.drawerLacksTpl', { amount: fmtIDR(drawer!) });
          return amount > Math.max(0, owed)
            ? t('payouts.aheadTpl', { amount: fmtIDR(amount - Math.max(0, owed)) })
            : null;
        }}
        onSubmit={(text) => void give(Number(text))}
      />
    </View>
  );
}

/** Read anew whenever the balance changes. */
function AccountLines(props: { person: ServicePerson; balance: PayoutBalance; payouts: Payouts }) {
  const t = useT();
  const locale = useLocale();
  const { person, balance } = props;
  const { approval } = props.payouts;
  const menuName = useMenuName();
  // Stays null until the first answer arrives. If a later reading fails, the lines already there
  // are kept.
  const [account, setAccount] = useState<Account | null>(null);
  // The payout that was tapped; while it is set, the sheet to undo it is open.
  const [wrong, setWrong] = useState<StaffPayout | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another balance has other lines.
  useEffect(() => {
    // Two readings can overlap when the balance changes quickly. The cleanup marks the older one
    // as gone, so its late answer can't cover the newer lines.
    let isGone = false;
    fetchPersonAccount(person.id, approval).then(
      (answer) => !isGone && setAccount(answer),
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [person.id, approval, balance.owed_minor]);
  // Nothing is drawn in the meantime, neither a placeholder nor an error; the sum above comes from
  // the balance and is there already.
  if (!account) return null;
  const { work, payouts, carried_minor, since } = account;
  // Work adds and payouts subtract: 30.000 commission with 5.000 tips is listed as -35.000. The
  // key joins kind and name, so a name may occur once as a service and once as goods. What was
  // carried over from before the first day closes the list, unless it is 0.
  return (
    <>
      {work.map(({ name, kind, count, amount }) => (
        <Line
          key={`${kind} ${name}`}
          name={kind === 'tip' ? t('payouts.tip') : menuName(name)}
          note={
            kind === 'tip'
              ? ''
              : t(kind === 'goods' ? 'payouts.piecesTpl' : 'payouts.timesTpl', { n: fmtCount(count) })
          }
          amount={amount}
        />
      ))}
      {payouts.map((payout) => (
        <Line
          key={payout.id}
          name={t('payouts.paid')}
          note={dayTime(payout.paid_at, locale)}
          amount={-(payout.commission_minor + payout.tips_minor)}
          onPress={() => setWrong(payout)}
        />
      ))}
      {carried_minor !== 0 && (
        <Line
          name={t('payouts.carried')}
          note={t('payouts.beforeTpl', { day: dayLabel(since, locale) })}
          amount={carried_minor}
        />
      )}
      {wrong && (
        <UndoPayoutSheet
          payout={wrong}
          name={person.shortName}
          payouts={props.payouts}
          onClose={() => setWrong(null)}
        />
      )}
    </>
  );
}

/**
 * With onPress the row is a button with a chevron, without it a plain View, so lines that lead
 * nowhere don't react to a finger.
 */
function Line(props: { name: string; note: string; amount: number; onPress?: () => void }) {
  const theme = useThemeOnly();
  const { name, note, amount, onPress } = props;
  const Frame = onPress ? Press : View;
  return (
    <Frame {...(onPress && { onPress })} style={[styles.line, { borderColor: theme.rowRule }]}>
      <Text numberOfLines={2} style={styles.lineName}>
        {name}
        <MutedText style={styles.lineNote}>{`  ${note}`}</MutedText>
      </Text>
      <Text style={styles.lineAmount}>{fmtColumn(amount)}</Text>
      {onPress && <I.Chevron size={16} color={theme.textMuted} />}
    </Frame>
  );
}

/**
 * The lines take the height that is left and scroll within it, so the foot with the pay button
 * stays in view however long the account is.
 */
const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0, paddingHorizontal: 16, paddingBottom: 12 },
  head: { height: 60, flexDirection: 'row', alignItems: 'center' },
  bare: { height: 44, justifyContent: 'space-between' },
  name: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  more: { marginRight: -10 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  owed: { fontSize: 40, lineHeight: 50, fontWeight: '700', fontVariant: ['tabular-nums'] },
  lines: { flex: 1, marginVertical: 4 },
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  lineName: { flex: 1, paddingVertical: 8, fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  lineNote: { fontSize: 13, fontWeight: '400' },
  lineAmount: { fontSize: 14.5, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  foot: { gap: 12 },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  fill: { flex: 1 },
});
