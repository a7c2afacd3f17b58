import { addAmounts } from '@meradin/domain/money/amounts';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { createCoalescer } from '../../api/async';
import { debtOutstanding } from '../../api/customers/debts';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { subscribeAcked } from '../../api/outbox/ids/memos';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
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
import { allOf } from '../../platform/allOf';
import { useCan } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { type CorrectionKind, MemberCorrection } from '../corrections/MemberCorrection';
import { OpenWriteNote, useOpenWrite } from '../corrections/OpenWriteNote';
import { PointsLedger } from '../points/PointsLedger';
import { useLoyaltyProgram } from '../points/usePoints';
import { SaldoLedger } from '../saldo/SaldoLedger';
import { TopUpSheet } from '../saldo/TopUpSheet';
import { useSaldo } from '../saldo/useSaldo';
import { WaitingTopUps } from '../saldo/WaitingTopUps';
import { BoughtRow } from './BoughtRow';
import { DebtRow } from './DebtRow';
import { EditMember } from './EditMember';
import { Figure, figureText } from './Figure';
import { MemberHead } from './MemberHead';
import { useMemberCards } from './memberCards';
import { PayDebts } from './PayDebts';
import { useMemberRecord } from './useMemberRecord';

/** A queue that is sent may bring hundreds of sales at once. */
const NEWS_MS = 1_000;

const isCorrection = (sheet: Sheet | null): sheet is CorrectionKind =>
  sheet !== null && ['points', 'adjust', 'cashOut', 'voidTopUp'].includes(sheet);

type Sheet = 'payDebts' | 'edit' | 'topUp' | 'saldoLedger' | 'pointsLedger' | CorrectionKind;

/** One member: what they owe, ready to be paid, what they have, and what they bought. */
export function MemberDetail(props: { member: ListedCustomer; onChanged: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId;
  const offsetMin = outletUtcOffsetMin(outletId ?? '');
  const when = (at: string) => outletDayTime(at, offsetMin, locale);
  const { customer, debts, bought, isBoughtKnown, isOld, read } = useMemberRecord(props.member.id, outletId);
  const member = customer ?? props.member;
  const { saldo, read: readSaldo } = useSaldo(member.id);
  const cards = useMemberCards();
  const program = useLoyaltyProgram();
  const write = useOpenWrite(member.id);
  const mayTopUp = useCan('customer.stored_value.manage');
  const mayTurnOn = useCan('settings.permissions.manage');
  const isOffline = useOnlineStatus() === 'offline';
  const isPhone = useIsPhone();
  const [left, setLeft] = useState<readonly string[]>([]);
  const [sheet, setSheet] = useState<Sheet | null>(null);
  const open = debts?.debts ?? [];
  // Without a connection, the list that led here knows the sum at least.
  const onAccount = debts ? debts.open_total_amount_minor : isOld ? props.member.open_debt_amount_minor : 0;
  const chosen = open.filter(({ id }) => !left.includes(id));
  const due = addAmounts(chosen.map(debtOutstanding));
  const owed = new Set(open.map(({ source_order_id }) => source_order_id));
  // They have fetched it already, and pay the rest where they ordered it.
  const short = bought.filter(({ left_unpaid_minor: left = 0 }) => left > 0);
  const owes = onAccount + addAmounts(short.map(({ left_unpaid_minor: left = 0 }) => left));
  const paid = bought.filter(
    (order) =>
      order.status === 'closed' &&
      order.kind !== 'saldo_topup' &&
      !owed.has(order.id) &&
      !short.includes(order),
  );
  const points = member.loyalty_points;
  const hasSaldo = saldo && outletId && (saldo.settings.enabled || saldo.entries.length > 0);
  const takesTopUp = hasSaldo && mayTopUp && saldo.settings.enabled;
  const toggle = (id: string) =>
    setLeft((ids) => (ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]));
  const refresh = () => {
    void read();
    void readSaldo();
    props.onChanged();
  };
  const close = () => setSheet(null);
  // Money may come while nobody waits for it, such as by a code that was paid later, and so may what waited here.
  useEffect(() => {
    const news = createCoalescer(() => {
      void read();
      void readSaldo();
    }, NEWS_MS);
    const ends = [
      onCatalogStreamSignal('customers_changed', () => news.trigger()),
      subscribeAcked(() => news.trigger()),
      news.cancel,
    ];
    return allOf(ends);
  }, [read, readSaldo]);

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
          {hasSaldo && (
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
        {outletId &&
          cards.map((Card, at) => (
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
        {debts && isBoughtKnown && open.length + short.length + paid.length === 0 && (
          <MutedText>{t('members.nothingYet')}</MutedText>
        )}
      </ScrollView>
      {(open.length > 0 || takesTopUp) && (
        <View style={[styles.foot, { borderColor: theme.rowRule }]}>
          {takesTopUp && open.length > 0 && (
            <GhostButton disabled={isOffline || write !== undefined} onPress={() => setSheet('topUp')}>
              {t('saldo.topUp')}
            </GhostButton>
          )}
          {open.length > 0 ? (
            <PrimaryCta
              label={t('members.payDebt')}
              amount={due}
              disabled={due === 0 || isOld}
              onPress={() => setSheet('payDebts')}
              style={styles.main}
            />
          ) : (
            <PrimaryCta
              label={t('saldo.topUp')}
              disabled={isOffline || write !== undefined}
              onPress={() => setSheet('topUp')}
              style={styles.main}
            />
          )}
        </View>
      )}
      {sheet === 'payDebts' && outletId && (
        <PayDebts member={member} debts={chosen} outletId={outletId} onChanged={refresh} onClose={close} />
      )}
      {sheet === 'edit' && <EditMember member={member} onSaved={refresh} onClose={close} />}
      {sheet === 'topUp' && saldo && outletId && (
        <TopUpSheet member={member} saldo={saldo} outletId={outletId} onChanged={refresh} onClose={close} />
      )}
      {sheet === 'saldoLedger' && saldo && (
        <SaldoLedger
          name={member.name}
          saldo={saldo}
          when={when}
          isFixed={write !== undefined}
          onCorrect={setSheet}
          onClose={close}
        />
      )}
      {sheet === 'pointsLedger' && (
        <PointsLedger
          memberId={member.id}
          name={member.name}
          points={points}
          when={when}
          isFixed={write !== undefined}
          onCorrect={setSheet}
          onClose={close}
        />
      )}
      {isCorrection(sheet) && outletId && (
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
