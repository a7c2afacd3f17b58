/*
 * Lets the cashier extend, transfer or refund one package, and lists what has happened to it. The
 * chosen tab decides the refusal shown, the fields and the main button, which leads through an
 * approval to a single send function. A request that got no clear answer freezes the choices, so
 * that pressing again repeats the same request under the same id. Choosing the receiver of a
 * transfer happens in a second sheet that takes the place of the first.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { LedgerEntry, PaketLot } from '@meradin/wire/packs/packages';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPairing } from '../api/device/pairing';
import { clockNow } from '../api/http/serverClock';
import { translateApiError } from '../api/http/translateApiError';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { extendPackage, fetchCustomerPackages, refundPackage, transferPackage } from '../api/packs/packages';
import { newClientEventId } from '../api/write/clientEventId';
import { isRefusal } from '../api/write/refusal';
import { CustomerSearchSheet } from '../customers/picker/CustomerSearchSheet';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { SelectChip } from '../kit/controls/SelectChip';
import { dataTime } from '../kit/format/days';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { Rupiah } from '../kit/text/Rupiah';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useGuarded } from '../session/approval/useGuarded';
import { extendTo, type LotAction, lotRefusals, refundPreview, sessionsLeft } from './lotRules';
import { packageDay } from './packageDay';

const MONTHS = [1, 3, 6, 12];
const REASONS = ['asked', 'sick', 'closed'] as const;
/**
 * LotAction also knows 'remove', which this sheet doesn't offer.
 */
const ACTIONS: readonly LotAction[] = ['extend', 'transfer', 'refund'];

/** What a customer may still do with a package, and what has become of it. */
export function LotSheet(props: { lot: PaketLot; onDone: () => void; onClose: () => void }) {
  const { lot } = props;
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const isOffline = useOnlineStatus() === 'offline';
  const [action, setAction] = useState<LotAction>('extend');
  const [months, setMonths] = useState(3);
  const [reason, setReason] = useState<(typeof REASONS)[number]>('asked');
  // Null until somebody is picked; the main button then opens the search instead of sending.
  const [target, setTarget] = useState<{ id: string; name: string } | null>(null);
  const [isPicking, setPicking] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [ledger, setLedger] = useState<readonly LedgerEntry[]>([]);
  /** Without an answer nobody knows whether it was done: only the very same may be sent again. */
  const open = useRef<{ id: string; what: LotAction } | null>(null);
  // The ref above doesn't cause a redraw, so this state is what locks the fields.
  const [isUncertain, setUncertain] = useState(false);
  const question = { title: lot.package_name, requireOnline: true } as const;
  // Hooks must run in the same order on every draw, so all three guards are made here and send
  // picks one by action.
  const guards = {
    extend: useGuarded('paket.lot.extend', question),
    transfer: useGuarded('paket.lot.transfer', question),
    refund: useGuarded('paket.lot.refund', question),
  };
  // The history is an extra: if it can't be fetched the list stays empty and the section isn't
  // drawn, while the actions still work.
  useEffect(() => {
    // The ledger is fetched by customer, so a package without one has nothing to ask for.
    if (!lot.customer_id) return;
    fetchCustomerPackages(lot.customer_id).then(
      (found) => setLedger(found.ledger.filter(({ lot_id }) => lot_id === lot.lot_id)),
      () => undefined,
    );
  }, [lot]);

  // Either null or the code of an error text. With a code the main button is gone and the text
  // stands where the fields would be.
  const refusal = lotRefusals(lot)[action];
  // Only a preview for the sheet. With 150,000 left and a fee of 250 basis points the fee is
  // 3,750, so the button shows 146,250.
  const { valueLeft, fee, feePct } = refundPreview(lot);
  const until = extendTo(lot.expires_at, months, clockNow());
  // The translated words are sent, not the id, so the stored reason is in the language the till
  // had then.
  const why = t(`paketSesi.reason.${reason}`);

  // Nothing is sent before the guard calls back, with the approval if there was one.
  const send = () =>
    guards[action].run(async (approval) => {
      // Keeps an id that is still open. A second try after a lost answer thus carries the first
      // one's id, by which the server can tell that it is the same request.
      open.current ??= { id: newClientEventId(), what: action };
      const once = { client_event_id: open.current.id };
      // An empty token becomes undefined too.
      const token = approval?.token || undefined;
      setBusy(true);
      setError(null);
      try {
        // Each branch awaits its request, so onDone below is reached only when it went through.
        if (action === 'extend') {
          await extendPackage(lot.lot_id, { ...once, expires_at: until, reason: why }, token);
        } else if (action === 'transfer') {
          // The target is set by now: without one the main button opens the search and doesn't
          // call send.
          await transferPackage(lot.lot_id, { ...once, to_customer_id: target!.id, reason: why }, token);
        } else {
          const device_id = getPairing()?.deviceId;
          // Without a pairing the spread adds nothing, and device_id is left out of the body
          // rather than sent empty.
          const body = { ...once, ...(device_id && { device_id }), reason: t('paketSesi.sheet.refund') };
          // The toast names the amount from the answer, which need not equal the preview.
          const { amount } = await refundPackage(lot.lot_id, body, token);
          toast.show(t('paketSesi.sheet.refunded', { amount: formatIDR(amount) }), { tone: 'success' });
        }
        props.onDone();
      } catch (failure) {
        // A refusal is a definite no. Any other failure, such as a broken connection, leaves open
        // whether the server did it.
        const isKnown = isRefusal(failure);
        // Nothing was done, so the next try is a new request and needs a new id.
        if (isKnown) open.current = null;
        // Also unlocks the fields when a repeated request gets its refusal at last.
        setUncertain(!isKnown);
        setError(translateApiError(failure, t));
      } finally {
        // Runs after success and failure alike; until then the sheet can't be closed.
        setBusy(false);
      }
    });

  const label = {
    extend: t('paketSesi.sheet.newUntil', { date: packageDay(until, locale) }),
    transfer: target ? `${t('paketSesi.sheet.to')} ${target.name}` : t('paketSesi.sheet.to'),
    refund: t('paketSesi.sheet.refund'),
  }[action];
  // Locks the tabs, the chips and the receiver, since a changed body under the old id would no
  // longer be the same request. The main button stays usable while uncertain, to send it again.
  const isFixed = isBusy || isUncertain;

  // The main sheet hides while the search is open, and its choices survive because their state
  // lives in this component.
  return (
    <>
      <ModalSheet
        open={!isPicking}
        title={lot.package_name}
        subtitle={lot.customer_name}
        width={560}
        onClose={isBusy ? undefined : props.onClose}
        footer={
          !refusal && (
            <PrimaryCta
              label={label}
              amount={action === 'refund' ? valueLeft - fee : undefined}
              tone={action === 'refund' ? 'danger' : 'brand'}
              busy={isBusy}
              disabled={isOffline}
              onPress={() => void (action === 'transfer' && !target ? setPicking(true) : send())}
              style={styles.main}
            />
          )
        }
      >
        <View style={styles.body}>
          <SegmentedTabs
            segments={ACTIONS.map((id) => ({ id, label: t(`paketSesi.sheet.${id}`) }))}
            value={action}
            onChange={(id) => !isFixed && setAction(id)}
          />
          {refusal ? (
            <Text style={{ color: theme.textSub }}>{t(`error.code.${refusal}`)}</Text>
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
          ) : (
            <View>
              <Sum label={t('paketSesi.sheet.valueLeft', { n: sessionsLeft(lot) })} amount={valueLeft} />
              {fee > 0 && <Sum label={t('paketSesi.sheet.fee', { pct: feePct })} amount={-fee} />}
              <Sum label={t('paketSesi.sheet.back')} amount={valueLeft - fee} isMain />
            </View>
          )}
          {isOffline && <Note>{t('mbr.online')}</Note>}
          {error && (
            <Text role="alert" style={{ color: theme.tonesRose.fg }}>
              {error}
            </Text>
          )}
          {ledger.length > 0 && (
            <View>
              <Text style={[styles.label, { color: theme.textSub }]}>{t('paketSesi.sheet.history')}</Text>
              {ledger.map((entry) => (
                <View key={entry.id} style={[styles.entry, { borderColor: theme.rowRule }]}>
                  <Text numberOfLines={2} style={styles.what}>
                    {[t(`paketSesi.ledger.${entry.kind}`), entry.order_number, entry.reason]
                      .filter(Boolean)
                      .join(' · ')}
                  </Text>
                  <Text style={[styles.when, { color: theme.textMuted }]}>{dataTime(entry.at, locale)}</Text>
                  <Text style={styles.count}>
                    {entry.sessions > 0 ? `+${entry.sessions}` : entry.sessions || ''}
                  </Text>
                </View>
              ))}
            </View>
          )}
        </View>
      </ModalSheet>
      <CustomerSearchSheet
        open={isPicking}
        hidePoints
        title={t('paketSesi.sheet.to')}
        onClose={() => setPicking(false)}
        onPick={({ id, name }) => {
          // A package can't go to the customer who has it already: such a pick is dropped, and an
          // earlier target stays.
          if (id !== lot.customer_id) setTarget({ id, name });
          setPicking(false);
        }}
      />
    </>
  );
}

/**
 * One line of the refund sum. The fee is passed in as a negative amount, so that the column reads
 * as a subtraction down to the main line.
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
