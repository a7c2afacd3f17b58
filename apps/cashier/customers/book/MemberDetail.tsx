/*
 * Shows one member's page and decides which sheet lies over it. The record read for this member
 * and the row from the list are combined into debts, partly paid orders, paid orders and a total
 * owed; ticked debts feed the pay button. At most one sheet is open, chosen by a single piece of
 * state. Sheets and notes that change something report back through `refresh`, which reads the
 * record again and tells the parent.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { debtOutstanding } from '../../api/customers/debts';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtCount } from '../../kit/format/count';
import { outletDayTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { type CorrectionKind, MemberCorrection } from '../corrections/MemberCorrection';
import { OpenWriteNote, useOpenWrite } from '../corrections/OpenWriteNote';
import { PointsLedger } from '../points/PointsLedger';
import { useLoyaltyProgram } from '../points/usePoints';
import { SaldoLedger } from '../saldo/SaldoLedger';
import { TopUpSheet } from '../saldo/TopUpSheet';
import { WaitingTopUps } from '../saldo/WaitingTopUps';
import { BoughtRow } from './BoughtRow';
import { DebtRow } from './DebtRow';
import { EditMember } from './EditMember';
import { Figure, figureText } from './Figure';
import { MemberHead } from './MemberHead';
import { memberBills } from './memberBills';
import { useMemberCards } from './memberCards';
import { PayDebts } from './PayDebts';
import { useMemberRecord } from './useMemberRecord';

/**
 * Narrows the sheet so that MemberCorrection gets a kind it knows. The list is kept by hand and
 * the compiler doesn't compare it with the type: a new kind left out here could be set as the
 * sheet, yet nothing would open.
 */
const isCorrection = (sheet: Sheet | null): sheet is CorrectionKind =>
  sheet !== null && ['points', 'adjust', 'cashOut', 'voidTopUp'].includes(sheet);

/**
 * The correction kinds are sheets like the rest, which lets a ledger hand over to a correction by
 * setting this one value.
 */
type Sheet = 'payDebts' | 'edit' | 'topUp' | 'saldoLedger' | 'pointsLedger' | CorrectionKind;

/** One member: what they owe, ready to be paid, what they have, and what they bought. */
export function MemberDetail(props: { member: ListedCustomer; onChanged: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId ?? '';
  const record = useMemberRecord(props.member.id, outletId);
  // "Nothing yet" is shown only when both `debts` and `bought` are there, and an empty array
  // counts as there, so a record still being read isn't mistaken for an empty one. `isOld` brings
  // a note and blocks paying, since the debts may no longer be right.
  const { customer, debts, bought, saldo, isOld } = record;
  // The list row fills the page until the record has been read, then gives way to it.
  const member = customer ?? props.member;
  const cards = useMemberCards();
  const program = useLoyaltyProgram();
  const write = useOpenWrite(member.id);
  const mayTopUp = useCan('customer.stored_value.manage');
  const mayTurnOn = useCan('settings.permissions.manage');
  const isOffline = useOnlineStatus() === 'offline';
  const isPhone = useIsPhone();
  // Holds the ids that were unticked, not the ticked ones, so a debt is chosen unless somebody
  // takes it out. With debts a, b and c and b in here, a and c are paid; if d appears after a
  // refresh, it is ticked too.
  const [left, setLeft] = useState<readonly string[]>([]);
  const [sheet, setSheet] = useState<Sheet | null>(null);

  // Gets the list row itself, not `member`, because the row's own debt figure is what remains to
  // show when the record can't be read.
  const { open, short, paid, owes } = memberBills(record, props.member);
  const chosen = open.filter(({ id }) => !left.includes(id));
  // Adds up what is outstanding on the ticked debts only, so it can be less than `owes`. At 0 the
  // pay button is disabled.
  const due = addAmounts(chosen.map(debtOutstanding));
  // Points that aren't 0 are shown even without a loyalty program, so switching it off doesn't
  // hide what a member has.
  const points = member.loyalty_points;
  // Falsy as long as there is no saldo, which TopUpSheet needs. With open debts as well, topping
  // up becomes the lesser button beside paying; without them it is the main one.
  const takesTopUp = mayTopUp && saldo?.settings.enabled;
  // While a write for this member is still open, no top-up can be started and both ledgers are
  // told so. OpenWriteNote calls `refresh` once it is settled.
  const isFixed = write !== undefined;
  // Spread into either form of the top-up button, so both are disabled under the same conditions.
  const topUp = { disabled: isOffline || isFixed, onPress: () => setSheet('topUp') };
  // Builds on the latest list and not the rendered one, so two quick taps both count. An id
  // already in the list is taken out, which ticks the debt again.
  const toggle = (id: string) =>
    setLeft((ids) => (ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]));
  // Both are needed: the record feeds this page, while the parent owns the list row that this page
  // falls back on.
  const refresh = () => {
    record.read();
    props.onChanged();
  };

  // Purchases and ledgers go by the clock of this till's outlet. DebtRow doesn't use this, as a
  // debt may come from an outlet in another time zone.
  const when = (at: string) => outletDayTime(at, outletUtcOffsetMin(outletId), locale);
  const close = () => setSheet(null);
  const payment = { member, outletId, onChanged: refresh, onClose: close };
  // `onCorrect` is the setter itself, so a correction replaces the ledger in one step, without a
  // moment where both are open.
  const ledger = { name: member.name, when, isFixed, onCorrect: setSheet, onClose: close };
  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={styles.body}>
        <MemberHead
          member={member}
          summary={customer?.summary}
          level={customer?.loyaltyTier}
          onEdit={() => setSheet('edit')}
        />
        {isOld && <Note>{t('members.debtsOld')}</Note>}
        <WaitingTopUps memberId={member.id} />
        {write && <OpenWriteNote name={member.name} write={write} onSettled={refresh} />}
        <View style={styles.figures}>
          {owes > 0 && (
            <View style={[styles.owes, isPhone && styles.alone]}>
              <Figure label={t('members.owes')}>
                <Rupiah amount={owes} style={figureText.main} />
              </Figure>
            </View>
          )}
          {saldo && (saldo.settings.enabled || saldo.entries.length > 0) && (
            <Figure label={t('saldo.title')} onPress={() => setSheet('saldoLedger')}>
              <Rupiah amount={saldo.balance_minor} style={figureText.side} />
            </Figure>
          )}
          {!saldo && isOld && Boolean(props.member.stored_value_balance_minor) && (
            <Figure label={t('saldo.title')}>
              <Rupiah amount={props.member.stored_value_balance_minor ?? 0} style={figureText.side} />
            </Figure>
          )}
          {(program || points !== 0) && (
            <Figure label={t('points.title')} onPress={() => setSheet('pointsLedger')}>
              <Text style={figureText.side}>{fmtCount(points)}</Text>
            </Figure>
          )}
          {!program && mayTurnOn && (
            <GhostButton icon={I.Gift} onPress={() => requestSettingsPanel('memberMoney')}>
              {t('members.pointsOff.turnOn')}
            </GhostButton>
          )}
        </View>
        {open.length + short.length > 0 && (
          <View style={styles.section}>
            <SubText style={styles.label}>{t('members.unpaid')}</SubText>
            {short.map((order) => (
              <BoughtRow key={order.id} order={order} when={when} />
            ))}
            {open.map((debt) => (
              <DebtRow
                key={debt.id}
                debt={debt}
                isChosen={!left.includes(debt.id)}
                onToggle={() => toggle(debt.id)}
              />
            ))}
          </View>
        )}
        {cards.map((Card, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they only ever grow, and a built program has no names
          <Card key={at} member={member} outletId={outletId} onChanged={refresh} />
        ))}
        {paid.length > 0 && (
          <View style={styles.section}>
            <SubText style={styles.label}>{t('members.bought')}</SubText>
            {paid.map((order) => (
              <BoughtRow key={order.id} order={order} when={when} />
            ))}
          </View>
        )}
        {debts && bought && open.length + short.length + paid.length === 0 && (
          <MutedText>{t('members.nothingYet')}</MutedText>
        )}
      </ScrollView>
      {(open.length > 0 || takesTopUp) && (
        <View style={[styles.foot, { borderColor: theme.rowRule }]}>
          {takesTopUp && open.length > 0 && <GhostButton {...topUp}>{t('saldo.topUp')}</GhostButton>}
          {open.length > 0 ? (
            <PrimaryCta
              label={t('members.payDebt')}
              amount={due}
              disabled={due === 0 || isOld}
              onPress={() => setSheet('payDebts')}
              style={styles.main}
            />
          ) : (
            <PrimaryCta label={t('saldo.topUp')} {...topUp} style={styles.main} />
          )}
        </View>
      )}
      {sheet === 'payDebts' && <PayDebts {...payment} debts={chosen} />}
      {sheet === 'edit' && <EditMember member={member} onSaved={refresh} onClose={close} />}
      {sheet === 'topUp' && saldo && <TopUpSheet {...payment} saldo={saldo} />}
      {sheet === 'saldoLedger' && saldo && <SaldoLedger {...ledger} saldo={saldo} />}
      {sheet === 'pointsLedger' && <PointsLedger {...ledger} memberId={member.id} points={points} />}
      {isCorrection(sheet) && (
        <MemberCorrection
          kind={sheet}
          member={member}
          saldo={saldo}
          outletId={outletId}
          onSaved={refresh}
          onClose={close}
        />
      )}
    </View>
  );
}

/**
 * `minHeight: 0` lets the page shrink below its content, so the list scrolls and the foot stays in
 * view. On a phone `alone` gives the amount owed a full row, and the other figures wrap below it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0 },
  body: { padding: 24, gap: 20 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', columnGap: 32, rowGap: 8 },
  owes: { flexGrow: 1 },
  alone: { flexBasis: '100%' },
  section: { gap: 2 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  foot: { flexDirection: 'row', gap: 8, padding: 12, paddingHorizontal: 24, borderTopWidth: 1 },
  main: { flex: 1 },
});
