/*
 * Looks up one piece by its scanned or typed number, shows its status and sale, and lets staff
 * correct the number or move the status. The piece on screen is what the server last answered:
 * lookup, correction and move all put their answer into the same state, and the buttons follow
 * from it. While a correction is open, a scan fills that field instead of starting a lookup.
 * Corrections and moves pass through the approval guard, and all requests share one busy flag and
 * one problem text.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { FoundSerial } from '@meradin/wire/stock/serials';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { soldAt, soldElsewhere } from '../../api/outlet/soldAt';
import { correctSerial, lookupSerial, transitionSerial } from '../../api/stock/serials';
import { newClientEventId } from '../../api/write/clientEventId';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { outletDayTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { PageScanner } from '../../kit/scan/PageScanner';
import { submittedScanText } from '../../kit/scan/submittedScanText';
import { Pill } from '../../kit/settings/Pill';
import { Tray } from '../../kit/Tray';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';
import { requestSalesOf } from '../../shell/serviceRequests';
import { PlaceHead } from '../PlaceHead';
import { nameOfSize } from '../stockRows';
import { useRowsBySize } from '../useStockRows';

/**
 * The keys are the statuses themselves. One added here also needs an entry in NEXT, or the types
 * no longer fit, and its own texts under serial.status and serial.to.
 */
const TONES = { in_stock: 'success', sold: 'brand', returned: 'gold', written_off: 'ink' } as const;
type Status = keyof typeof TONES;

/** What may follow: nothing is sold here, and what was sold comes back first. */
const NEXT: Record<Status, readonly Status[]> = {
  in_stock: ['written_off'],
  sold: ['returned'],
  returned: ['in_stock', 'written_off'],
  written_off: ['in_stock'],
};

/** Where one piece is, by the number on it: for a customer with a warranty, or goods that came back. */
export function SerialView() {
  const t = useT();
  const theme = useThemeOnly();
  const guard = useGuarded('inventory.adjust', { title: t('stock.place.serials') });
  // Shared by lookup, move and correction, so the problem shown belongs to whichever ran last.
  const { busy, problem, attempt } = useAttempt();
  const [typed, setTyped] = useState('');
  // Kept apart from the typed text, which is emptied at once, so that a problem can still name the
  // number it is about.
  const [asked, setAsked] = useState('');
  const [serial, setSerial] = useState<FoundSerial | null>(null);
  /** What should stand there instead of its number, while somebody types it. */
  const [corrected, setCorrected] = useState<string | null>(null);
  const goods = useRowsBySize();

  const locale = useLocale();
  // Absent where the piece has no sale; the sale's line and the way to it then stay away.
  const sale = serial?.sale;
  /** Each outlet counts its sales by itself. */
  const elsewhere = sale && soldElsewhere(sale);

  // Takes scans and typed numbers alike. A blank one, or one that comes while a request is
  // running, is dropped and not queued.
  const lookUp = (text: string) => {
    const wanted = text.trim();
    if (!wanted || busy) return;
    // Ready for the next scan.
    setTyped('');
    setAsked(wanted);
    // The piece before goes away at once; otherwise a failed lookup would show its problem above a
    // piece that it isn't about.
    setSerial(null);
    // A correction begun for one piece must not be saved on the next.
    setCorrected(null);
    // The piece is set only once the lookup has succeeded; a failure leaves none on screen and
    // shows up as the problem.
    void attempt(async () => setSerial(await lookupSerial(wanted)));
  };
  const about = serial ? `${serial.item_name} ${serial.serial_no}` : '';
  // The subtitles are put together on every render, also before a piece is found, hence the empty
  // text for no status.
  const statusText = (status?: Status) => (status ? t(`serial.status.${status}`) : '');
  // Asks the guard first and hands its approval token on with the request. The subtitle tells
  // whoever approves which piece changes and how, with the status before and after.
  const move = (status: Status) =>
    guard.run(
      (approval) =>
        attempt(async () => {
          if (!serial) return;
          // The id is made anew on each run, so pressing again sends an event of its own.
          const body = { client_event_id: newClientEventId(), serial_id: serial.id, status };
          // The answer brings the next choices with it: once a sold piece is returned, NEXT offers
          // in_stock and written_off.
          setSerial(await transitionSerial(body, approval?.token));
        }),
      { subtitle: `${about} · ${statusText(serial?.status)} → ${statusText(status)}` },
    );
  const correct = () =>
    guard.run(
      (approval) =>
        attempt(async () => {
          // The save button is off for a blank number, but the keyboard's submit key gets here all
          // the same.
          if (!serial || !corrected?.trim()) return;
          const right = await correctSerial(serial.id, { serial_no: corrected }, approval?.token);
          // Shows the number as the server has it now, which is also the one to name in a later
          // problem.
          setSerial(right);
          setAsked(right.serial_no);
          // Reached only after success: when the request fails, the field stays open with what was
          // typed.
          setCorrected(null);
        }),
      { subtitle: `${about} → ${corrected?.trim()}` },
    );
  // The correction field and the row of actions take turns. The way to the sale is offered only
  // for a sale of this outlet, since the order number is looked up here and another outlet has its
  // own numbering; it needs no right to adjust stock. Correcting is offered for a piece in stock
  // or returned, not for one sold or written off. With neither a sale of this outlet nor the right
  // to adjust, the row is left out altogether, so that no empty gap remains in the card.
  return (
    <Tray>
      <PageScanner onScan={({ code }) => (corrected === null ? lookUp(code) : setCorrected(code))} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <PlaceHead title={t('stock.place.serials')} style={styles.head} />
        <TextField
          autoFocus
          prefixIcon={I.Scan}
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={(event) => lookUp(submittedScanText(event, typed))}
          submitBehavior="submit"
          autoCorrect={false}
          autoCapitalize="none"
          placeholder={t('serial.search')}
          accessibilityLabel={t('serial.search')}
        />
        {problem && (
          <ProblemText style={styles.note}>
            {asked}: {problem}
          </ProblemText>
        )}
        {serial && (
          <View style={[styles.card, { backgroundColor: theme.surface }]}>
            <View style={styles.piece}>
              <View style={styles.texts}>
                <Text style={styles.title}>
                  {nameOfSize(goods.get(serial.item_variant_id), serial.item_variant_id, serial.item_name)}
                </Text>
                <SubText style={styles.number}>{serial.serial_no}</SubText>
                {sale && (
                  <SubText style={styles.number}>
                    {[
                      t('serial.soldOnTpl', {
                        when: outletDayTime(sale.sold_at, utcOffsetOf(soldAt(sale)), locale),
                      }),
                      `#${sale.order_number}`,
                      sale.customer_name,
                      elsewhere,
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                  </SubText>
                )}
              </View>
              <Pill size="md" tone={TONES[serial.status]}>
                {t(`serial.status.${serial.status}`)}
              </Pill>
            </View>
            {corrected !== null && (
              <View style={styles.actions}>
                <View style={styles.right}>
                  <TextField
                    autoFocus
                    value={corrected}
                    onChangeText={setCorrected}
                    onSubmitEditing={() => void correct()}
                    maxLength={80}
                    autoCorrect={false}
                    autoCapitalize="characters"
                    accessibilityLabel={t('serial.right')}
                  />
                </View>
                <GhostButton disabled={busy || corrected.trim() === ''} onPress={() => void correct()}>
                  {t('common.save')}
                </GhostButton>
              </View>
            )}
            {corrected === null && (guard.isOffered || (sale && !elsewhere)) && (
              <View style={styles.actions}>
                {sale && !elsewhere && (
                  <GhostButton onPress={() => requestSalesOf(`#${sale.order_number}`, false)}>
                    {t('serial.toSale')}
                  </GhostButton>
                )}
                {guard.isOffered && (serial.status === 'in_stock' || serial.status === 'returned') && (
                  <GhostButton disabled={busy} onPress={() => setCorrected(serial.serial_no)}>
                    {t('serial.correct')}
                  </GhostButton>
                )}
                {guard.isOffered &&
                  NEXT[serial.status].map((status) => (
                    <GhostButton key={status} disabled={busy} onPress={() => void move(status)}>
                      {t(`serial.to.${status}`)}
                    </GhostButton>
                  ))}
              </View>
            )}
          </View>
        )}
        {!serial && !problem && <MutedText style={styles.note}>{t('serial.lookupHint')}</MutedText>}
      </ScrollView>
    </Tray>
  );
}

/**
 * The page stays a centred column of at most 560 on wide screens; texts and right take the room
 * that is left, so long names wrap beside the status instead of pushing it out.
 */
const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 560, alignSelf: 'center', padding: 16, gap: 12 },
  head: { marginLeft: -12 },
  piece: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  texts: { flex: 1, gap: 2 },
  number: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { paddingHorizontal: 4, fontSize: 15, lineHeight: 21 },
  card: { padding: 16, gap: 16, borderRadius: 18 },
  right: { flex: 1 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
