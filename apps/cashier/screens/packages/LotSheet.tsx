/*
 * Lets staff extend, pass on, refund or remove one package, and shows its rules and history. The
 * kind of lot and the permissions decide which actions are offered, and `lotRefusals` tells
 * whether the chosen one is possible. The main button goes through the guard, for a refund also
 * through the shift check, then through the write and a fresh read of the outlet's packages. After
 * that the sheet either reports that it is done or, when a refund leaves something to settle or
 * explain, gives way to `RefundOutcome`.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { CustomerPackages, LotRefund, PaketLot, PaketMoneyBack } from '@meradin/wire/packs/packages';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPairing } from '../../api/device/pairing';
import { clockNow } from '../../api/http/serverClock';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import {
  extendPackage,
  refreshPackages,
  refundPackage,
  removePackage,
  transferPackage,
} from '../../api/packs/packages';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayTime } from '../../kit/format/days';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { ProblemText } from '../../kit/text/ProblemText';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import {
  extendTo,
  type LotAction,
  ledgerText,
  lotRefusals,
  momentOn,
  refundPreview,
  ruleLines,
  sessionsLeft,
} from '../../packs/lotRules';
import { lastDayOf, outletDay, packageDay } from '../../packs/packageDay';
import { printRefundSlip } from '../../packs/refundSlip';
import { receiptActions } from '../../payment/receiptActions';
import { useGuarded } from '../../session/approval/useGuarded';
import { needShift } from '../../shift/needShift';
import { RefundOutcome } from '../../transactions/refund/RefundOutcome';
import { RefundLegs } from '../../transactions/refund/RefundSums';
import {
  paysOutDebt,
  refundLegsWorthShowing,
  refundTendersAfter,
} from '../../transactions/refund/refundLegs';
import { useCustomerPackages } from './useCustomerPackages';

/** How the package was paid: older servers don't say it. */
const billOf = ({ bill }: PaketMoneyBack) => bill ?? { payments: [] };
/**
 * The starting value of `months`, 3, has to be one of these, or no chip is selected at first.
 */
const MONTHS = [1, 3, 6, 12];
const REASONS = ['asked', 'sick', 'closed'] as const;
/**
 * The order is that of the tabs, and the first permitted action is the one to fall back on.
 */
const ACTIONS: readonly LotAction[] = ['extend', 'transfer', 'refund'];
/** Nobody has paid for it here. */
const OPENING: readonly LotAction[] = ['extend', 'transfer', 'remove'];

/** Its bill can still be refunded in full. */
const isUntouched = ({ kind, contents }: PaketLot) =>
  kind === 'purchase' && contents.every(({ sessions, sessions_left }) => sessions_left === sessions);

/** Not when all of it is simply handed over. */
const needsWord = (way: PaketMoneyBack): boolean =>
  way.cash_rounding_minor !== 0 ||
  refundLegsWorthShowing(refundTendersAfter(way, billOf(way)).legs, billOf(way));

/** What a customer may still do with a package, and what has become of it. */
export function LotSheet(props: {
  lot: PaketLot;
  outletId: string;
  onDone: () => void;
  onClose: () => void;
}) {
  const { outletId } = props;
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const isOffline = useOnlineStatus() === 'offline';
  const [wanted, setAction] = useState<LotAction>('extend');
  const [months, setMonths] = useState(3);
  const [reason, setReason] = useState<(typeof REASONS)[number]>('asked');
  const [target, setTarget] = useState<{ id: string; name: string } | null>(null);
  const [isPicking, setPicking] = useState(false);
  const { lot_id: lotId, customer_id: customerId, seq } = props.lot;
  // With `seq` as the version, the history and the refund sums are read again when the lot passed
  // in has a newer one.
  const known = useCustomerPackages(customerId, seq);
  // Undefined until the read has answered, or when the record doesn't have this lot. The amount
  // and the way of the refund are then undefined too.
  const current = known?.lots.find(({ lot_id }) => lot_id === lotId);
  const ledger = known?.ledger.filter(({ lot_id }) => lot_id === lotId) ?? [];
  /** What somebody still has to hand over or send back. */
  const [toGive, setToGive] = useState<LotRefund | null>(null);
  // A ref and not state: `write` fills it and the callback of the same press reads it, with no
  // render in between. A state variable would still show that callback the old value.
  const outcome = useRef<LotRefund | null>(null);
  const question = { title: props.lot.package_name, requireOnline: true } as const;
  // The four guards are made on each render because hooks may not depend on a condition; the
  // chosen action picks its own by key.
  const guards = {
    extend: useGuarded('paket.lot.extend', question),
    transfer: useGuarded('paket.lot.transfer', question),
    refund: useGuarded('paket.lot.refund', question),
    remove: useGuarded('paket.lot.opening', question),
  };
  const offered = (props.lot.kind === 'opening' ? OPENING : ACTIONS).filter((id) => guards[id].isOffered);
  // The wanted tab may not be on offer. Someone who may only refund starts with `wanted` at
  // 'extend' and `offered` as ['refund'], so the action becomes 'refund'. When nothing is offered
  // `wanted` stays, but the footer then has no button.
  const action = offered.includes(wanted) ? wanted : (offered[0] ?? wanted);
  // The sheet reads these values back from `about` and not from the props, so what it shows and
  // what it sends agree. While `isFixed` is set the tabs, the chips and the button with the
  // recipient don't react, as a change there would alter the request.
  const { about, isFixed, isBusy, error, send } = useOneWrite({
    lot: props.lot,
    until: extendTo(props.lot, months, outletDay(clockNow())),
    back: current?.refund_minor,
    way: current?.refund_way,
  });
  const { lot, until, back, way } = about;

  // A code from here takes the place of the form in the body and removes the main button, so a
  // refused action can't be started.
  const refusal = lotRefusals(lot)[action];
  // The request carries the translated wording, not the id such as 'sick'.
  const reasonText = t(`paketSesi.reason.${reason}`);

  // The four writes share one signature, so `start` needn't know which of them it runs. The event
  // id comes from the caller; none of them may make up its own, or a repeated press would count as
  // a new request.
  const write = {
    extend: (client_event_id: string, token?: string) =>
      extendPackage(lotId, { client_event_id, expires_at: momentOn(until), reason: reasonText }, token),
    // `target` is set here, because the main button opens the customer picker and not `start` as
    // long as nobody has been chosen.
    transfer: (client_event_id: string, token?: string) =>
      transferPackage(lotId, { client_event_id, to_customer_id: target!.id, reason: reasonText }, token),
    remove: (client_event_id: string, token?: string) => removePackage(lotId, { client_event_id }, token),
    refund: async (client_event_id: string, token?: string) => {
      // A till that isn't paired has no device id, and the field is then left out of the body.
      const device_id = getPairing()?.deviceId;
      const body = { client_event_id, ...(device_id && { device_id }), reason: t('paketSesi.sheet.refund') };
      const given = await refundPackage(lotId, body, token);
      // This comes after the server has accepted the refund, so the drawer stays shut when the
      // request fails. It stays shut as well when no cash changes hands, for instance when the
      // whole amount goes back another way.
      if (given.cash_hand_over_minor > 0) receiptActions.get().kickDrawer?.(given.refund_id);
      // Not awaited: the refund is booked by now, so a printer that fails leads to a warning and
      // must not make the write look failed.
      printRefundSlip(lot, given).catch(() => toast.show(t('tx.toast.printFailed'), { tone: 'warn' }));
      // Rounding, legs worth showing or a debt that is paid off need more than a toast, so the
      // result is kept for `RefundOutcome`. A plain refund of 900,000 in cash gets the toast with
      // that sum.
      if (needsWord(given) || paysOutDebt(billOf(given), given)) {
        outcome.current = given;
        return;
      }
      const amount = formatIDR(given.cash_hand_over_minor);
      toast.show(t('paketSesi.sheet.refunded', { amount }), { tone: 'success' });
    },
  }[action];
  const name = lot.customer_name;
  const lastDay = lastDayOf(lot);
  // Subtitle of the approval question, so whoever approves sees the customer and the change. An
  // extension shows the old last day and the new one, or the new one alone when the lot has no
  // last day.
  const asked = {
    extend: `${name} · ${lastDay ? `${packageDay(lastDay, locale)} → ` : ''}${packageDay(until, locale)}`,
    transfer: `${name} → ${target?.name ?? ''}`,
    refund: `${name} · ${t('paketSesi.sheet.refund')} ${formatIDR(back ?? 0)}`,
    remove: `${name} · ${t('mbr.sheet.remove')}`,
  }[action];
  const start = () =>
    guards[action].run(
      async (approval) => {
        // Without a shift the refund stops here, before anything is sent. The other actions don't
        // ask for one.
        if (action === 'refund' && !(await needShift())) return;
        // The read belongs to the write: if it fails, the whole attempt fails, even though the
        // server may have done its part. A further press then sends the write again, which is why
        // the event id matters.
        const writeAndRead = async (client_event_id: string, token?: string) => {
          await write(client_event_id, token);
          // Behind the sheet, nobody may use what is gone.
          await refreshPackages(outletId);
        };
        // With an outcome to show, `onDone` waits until `RefundOutcome` is closed; otherwise it
        // runs at once.
        await send(writeAndRead, approval, () => {
          if (outcome.current) setToGive(outcome.current);
          else props.onDone();
        });
      },
      { subtitle: asked },
    );

  // For a transfer the label names the recipient once there is one. Before that it is the bare
  // prompt, and a press opens the picker.
  const label = {
    extend: t('paketSesi.sheet.newUntil', { date: packageDay(until, locale) }),
    transfer: target ? `${t('paketSesi.sheet.to')} ${target.name}` : t('paketSesi.sheet.to'),
    refund: t('paketSesi.sheet.refund'),
    remove: t('mbr.sheet.remove'),
  }[action];

  // Takes the place of the whole sheet. The order number is looked up in the purchase entry of the
  // history, and the payments come from the bill in the refund's answer.
  if (toGive) {
    const order_number = ledger.find(({ kind }) => kind === 'purchase')?.order_number ?? '';
    const order = { ...billOf(toGive), order_number, customer_id: customerId };
    return <RefundOutcome order={order} result={toGive} onClose={props.onDone} />;
  }
  return (
    <>
      <ModalSheet
        open={!isPicking}
        title={lot.package_name}
        subtitle={lot.customer_name}
        width={560}
        onClose={isBusy ? undefined : props.onClose}
        footer={
          !refusal &&
          offered.length > 0 && (
            <PrimaryCta
              label={label}
              amount={action === 'refund' ? back : undefined}
              tone={action === 'refund' || action === 'remove' ? 'danger' : 'brand'}
              busy={isBusy}
              disabled={isOffline}
              onPress={() => void (action === 'transfer' && !target ? setPicking(true) : start())}
              style={styles.main}
            />
          )
        }
      >
        <View style={styles.body}>
          <SegmentedTabs
            segments={offered.map((id) => ({ id, label: t(`paketSesi.sheet.${id}`) }))}
            value={action}
            onChange={(id) => !isFixed && setAction(id)}
          />
          {refusal ? (
            <SubText>
              {t(`error.code.${refusal}`)}
              {refusal === 'paketRefundNotAllowed' && isUntouched(lot) && ` ${t('paketSesi.sheet.slip')}`}
            </SubText>
          ) : action === 'extend' ? (
            <>
              <View style={styles.chips}>
                {MONTHS.map((n) => (
                  <SelectChip
                    key={n}
                    label={t('paketSesi.sheet.months', { n })}
                    selected={n === months}
                    disabled={isFixed}
                    onPress={() => setMonths(n)}
                  />
                ))}
              </View>
              <View style={styles.chips}>
                {REASONS.map((id) => (
                  <SelectChip
                    key={id}
                    label={t(`paketSesi.reason.${id}`)}
                    selected={id === reason}
                    disabled={isFixed}
                    onPress={() => setReason(id)}
                  />
                ))}
              </View>
            </>
          ) : action === 'transfer' ? (
            target && (
              <GhostButton disabled={isFixed} onPress={() => setPicking(true)}>
                {target.name}
              </GhostButton>
            )
          ) : action === 'remove' ? (
            <SubText>{t('mbr.sheet.removeHint')}</SubText>
          ) : (
            <MoneyBack lot={lot} back={back} way={way} />
          )}
          <SubText style={styles.rules}>{ruleLines(lot, t).join(' ')}</SubText>
          {isOffline && <Note>{t('mbr.online')}</Note>}
          <ProblemText>{error}</ProblemText>
          {ledger.length > 0 && <History ledger={ledger} />}
        </View>
      </ModalSheet>
      <CustomerSearchSheet
        open={isPicking}
        hidePoints
        title={t('paketSesi.sheet.to')}
        onClose={() => setPicking(false)}
        onPick={({ id, name }) => {
          // A package can't be passed on to its present owner: picking them keeps the earlier
          // target, if any, and just closes the picker.
          if (id !== lot.customer_id) setTarget({ id, name });
          setPicking(false);
        }}
      />
    </>
  );
}

/** What is paid back for the sessions that are left; the server adds what only it knows. */
function MoneyBack({
  lot,
  back,
  way,
}: {
  lot: PaketLot;
  /**
   * While this is undefined the sheet shows the value left and the fee, but no total and no tax.
   */
  back: number | undefined;
  way: PaketMoneyBack | undefined;
}) {
  const t = useT();
  const { valueLeft, fee, feePct } = refundPreview(lot);
  // Whatever the server pays beyond the value left less the fee is shown as tax. With 1,000,000
  // left, a fee of 100,000 and 900,000 back it is 0 and gets no line; with 999,000 back it is
  // 99,000.
  const tax = back === undefined ? 0 : back - (valueLeft - fee);
  return (
    <View>
      <Sum label={t('paketSesi.sheet.valueLeft', { n: sessionsLeft(lot) })} amount={valueLeft} />
      {fee > 0 && <Sum label={t('paketSesi.sheet.fee', { pct: feePct })} amount={-fee} />}
      {tax > 0 && <Sum label={t('paketSesi.sheet.tax')} amount={tax} />}
      {back !== undefined && <Sum label={t('paketSesi.sheet.back')} amount={back} isMain />}
      {way && needsWord(way) && <RefundLegs way={refundTendersAfter(way, billOf(way))} />}
    </View>
  );
}

/**
 * Entries appear in the order of the ledger, and missing parts such as an order number or a reason
 * leave no stray separator. Added sessions get a plus, as in +10, used ones bring their own minus,
 * and an entry of 0 leaves the column blank.
 */
function History({ ledger }: { ledger: CustomerPackages['ledger'] }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  return (
    <View>
      <SubText style={styles.label}>{t('paketSesi.sheet.history')}</SubText>
      {ledger.map((entry) => (
        <View key={entry.id} style={[styles.entry, { borderColor: theme.rowRule }]}>
          <Text numberOfLines={2} style={styles.what}>
            {[ledgerText(entry, t), entry.order_number, entry.reason].filter(Boolean).join(' · ')}
          </Text>
          <MutedText style={styles.when}>{dayTime(entry.at, locale)}</MutedText>
          <Text style={styles.count}>{entry.sessions > 0 ? `+${entry.sessions}` : entry.sessions || ''}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The amount is drawn with the sign it has, so a deduction such as the fee has to be passed in as
 * a negative number.
 */
function Sum(props: { label: string; amount: number; isMain?: boolean }) {
  return (
    <View style={styles.sum}>
      <Text style={[styles.what, props.isMain && styles.bold]}>{props.label}</Text>
      <Rupiah amount={props.amount} style={props.isMain ? styles.bold : styles.amount} />
    </View>
  );
}

const styles = StyleSheet.create({
  main: { flex: 1 },
  body: { gap: 16, paddingTop: 4 },
  rules: { fontSize: 14, lineHeight: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  label: { paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  entry: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1 },
  what: { flex: 1, fontSize: 15, lineHeight: 20 },
  when: { fontSize: 13, lineHeight: 18 },
  count: { width: 36, fontSize: 15, lineHeight: 20, fontWeight: '700', textAlign: 'right' },
  sum: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  amount: { fontSize: 15, lineHeight: 20 },
  bold: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
});
