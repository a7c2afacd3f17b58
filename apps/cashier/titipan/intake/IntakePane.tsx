import { tenantCashRounding } from '@meradin/domain/bill/taxContext';
import { depositPolicy, fittingDeposit } from '@meradin/domain/titipan/deposit';
import { formatNota, shortNota } from '@meradin/domain/titipan/notaNumber';
import { promisedAt, readySoonerBy, readyTooEarly } from '@meradin/domain/titipan/readyTime';
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { pairedTenantOf, useMeAccess } from '../../api/session/me';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { giveNotaBack, holdNota } from '../../api/titipan/notaNumbers';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { getCart, useCart } from '../../cart/cartStore';
import type { DropOff } from '../../cart/serviceCart';
import { useTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ModalWindow } from '../../kit/modal/ModalWindow';
import { Press } from '../../kit/Press';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { useMinute } from '../../session/gate/useMinute';
import { whenWord } from '../board/goodsWords';
import { useWords } from '../board/useWords';
import { bagsOfOrder, changeDropOff, shopTimes, staysOf, whoOf, workOf } from './dropOff';
import { NotesSheet } from './NotesSheet';
import { ReadySheet } from './ReadySheet';
import { checkRef, formatRef, hasBags, refFieldOf } from './refField';
import { SavedPane } from './SavedPane';
import { drawNota, notaScopeOf, saveDropOff, savedDropOff } from './saveDropOff';

/** In the place of the ticket: who leaves something here, when it is ready, and when they pay. */
export function IntakePane(props: {
  width: number;
  /** The order's lines, as the till draws them. */
  lines: ReactNode;
  /** Gives something off the total. */
  discount?: ReactNode;
  /** Whether the order may go with what is taken off it, after somebody's word if need be. */
  mayLeave?: () => Promise<boolean>;
  /** The owner may have changed taxes or limits, which the next press has to know. */
  onRefused?: () => Promise<void>;
  onClear: () => void;
  /** Puts the whole intake aside, while somebody else is served. */
  onHold: () => void;
  /** Where it lies over the menu. */
  onClose?: (() => void) | undefined;
}) {
  const saved = useStore(savedDropOff);
  const isEmpty = useCart(({ order }) => order.length === 0);
  const dropOff = useCart((cart) => cart.dropOff);
  // The next customer's first tap takes its place.
  useEffect(() => {
    if (!isEmpty) savedDropOff.set(null);
  }, [isEmpty]);
  return (
    <View testID="intake-pane" style={[styles.pane, { width: props.width }]}>
      {saved && isEmpty && !props.onClose ? (
        <SavedPane key={saved.row.order_id} saved={saved} />
      ) : (
        dropOff && <Intake {...props} dropOff={dropOff} />
      )}
    </View>
  );
}

function Intake({
  lines,
  discount,
  mayLeave,
  onRefused,
  onClear,
  onHold,
  onClose,
  dropOff,
}: Parameters<typeof IntakePane>[0] & { dropOff: DropOff }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const outlet = useTillOutlet()!;
  const settings = useTitipanSettings(outlet.id);
  const cart = useCart((now) => now);
  const { knownItemsById } = useCatalog();
  const totals = useTotals();
  const total = totals.totalRounded;
  const rounding = tenantCashRounding(pairedTenantOf(useMeAccess(), getActiveTenant() ?? undefined));
  const now = useMinute().getTime();
  const [sheet, open] = useState<'ready' | 'notes' | 'deposit' | 'early' | null>(null);
  const nameInput = useRef<TextInputHandle>(null);
  const refInput = useRef<TextInputHandle>(null);
  const isLow = useWindowDimensions().height < 700;
  const { busy, attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });
  /** A member's name would come back with the last letter that somebody takes out of it. */
  const [emptied, setEmptied] = useState<'name' | 'phone' | null>(null);
  const type = (key: 'name' | 'phone') => (text: string) => {
    setEmptied(text === '' ? key : null);
    changeDropOff({ [key]: text });
  };
  const left = () => setEmptied(null);

  const { order } = cart;
  const hasLines = order.length > 0;
  const scope = useMemo(() => notaScopeOf(outlet.id), [outlet.id]);
  const { id } = dropOff;
  const { nota: drawn } = dropOff;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each intake draws its own.
  useEffect(() => {
    if (!scope) return;
    if (drawn) return holdNota(scope, drawn);
    if (!hasLines) return;
    drawNota(scope).then(
      (nota) => changeDropOff({ nota }),
      () => undefined,
    );
  }, [id, hasLines, drawn, scope]);

  const isStay = outlet.business_type === 'penitipan_hewan';
  const work = useMemo(
    () => (isStay ? staysOf : workOf)(order, knownItemsById, locale),
    [order, knownItemsById, locale, isStay],
  );
  const shop = shopTimes(outlet);
  const at = new Date(now).toISOString();
  const readyAt = dropOff.readyAt ?? promisedAt(work, at, shop);
  const early = dropOff.readyAt ? readyTooEarly(work, dropOff.readyAt, at, shop) : null;
  const sooner = readySoonerBy(work);
  const words = useWords(outlet, settings);
  const duration = (minutes: number) =>
    minutes >= 1_440
      ? t('titipanBoard.days', { n: Math.ceil(minutes / 1_440) })
      : t('titipanForm.hours', { n: Math.ceil(minutes / 60) });

  // In one line: the pane has little room, and the paper names each.
  const onTop = total - totals.menuSubtotal + (cart.discount?.amount ?? 0);
  const onTopLabel = [
    totals.serviceCharge !== 0 && t('totals.service'),
    totals.taxAddedTotal !== 0 && t('titipanHandover.taxes'),
    total !== totals.total && t('totals.rounding'),
  ].filter(Boolean);

  const policy = depositPolicy(settings, rounding?.step);
  const deposit = fittingDeposit(dropOff.deposit, total, policy);
  const due = dropOff.pay === 'now' ? total : dropOff.pay === 'deposit' ? deposit : 0;
  const ref = refFieldOf(settings);
  const check = checkRef(ref.kind, dropOff.ref);
  const refName = ref.label ?? t(`titipanForm.ref.${ref.kind}`);
  const { name, phone } = whoOf(cart);
  const missing = !name.trim() ? 'name' : ref.required && !dropOff.ref.trim() ? 'ref' : null;
  const nota = drawn && formatNota(settings?.nota_prefix ?? 'LDY', drawn.letter, drawn.seq);

  const save = () => {
    if (missing === 'name') return nameInput.current?.focus();
    if (missing === 'ref') return refInput.current?.focus();
    return early ? open('early') : void takeIn();
  };
  const takeIn = async () => {
    if (!scope || (mayLeave && !(await mayLeave()))) return;
    await attempt(async () => {
      try {
        await saveDropOff(getCart(), { outlet, settings, scope, readyAt, due });
      } catch (refusal) {
        await onRefused?.();
        throw refusal;
      }
      onClose?.();
    });
  };
  const clear = () => {
    if (drawn && scope) giveNotaBack(scope, drawn);
    onClear();
  };

  const label = !hasLines
    ? t('titipanForm.noLines')
    : missing === 'name'
      ? t('titipanForm.nameFirst')
      : missing === 'ref'
        ? t('titipanForm.refFirst', { ref: refName })
        : dropOff.pay === 'deposit' && due > 0 && due < total
          ? t('titipanForm.takeDeposit')
          : due > 0
            ? t('titipanHandover.pay')
            : t('titipanForm.save');

  return (
    <>
      <View style={styles.head}>
        <View style={styles.nota}>
          <Text style={[styles.kicker, { color: theme.textSub }]}>{t('titipanForm.nota')}</Text>
          <Text role="heading" style={styles.no}>
            {nota ? shortNota(nota) : '–'}
          </Text>
        </View>
        <Press onPress={() => open('notes')} testID="intake-notes" style={styles.tool}>
          <I.Pencil size={18} color={dropOff.notes ? theme.brand : theme.textSub} />
          <Text style={[styles.toolLabel, { color: theme.textSub }]}>{t('titipanForm.notes')}</Text>
        </Press>
        {hasLines && (
          <Press label={t('order.park')} onPress={onHold} testID="intake-hold" style={styles.tool}>
            <I.Hold color={theme.textSub} />
          </Press>
        )}
        {hasLines && (
          <Press label={t('order.clear')} onPress={clear} style={styles.tool}>
            <I.Trash color={theme.textSub} />
          </Press>
        )}
        {onClose && (
          <Press label={t('common.close')} onPress={onClose} style={styles.tool}>
            <I.X color={theme.textSub} />
          </Press>
        )}
      </View>
      <View style={styles.who}>
        <View style={styles.name}>
          <TextField
            inputRef={nameInput}
            purpose="personName"
            maxLength={100}
            value={emptied === 'name' ? '' : name}
            onChangeText={type('name')}
            onBlur={left}
            placeholder={t('titipanForm.name')}
            accessibilityLabel={t('titipanForm.name')}
            testID="intake-name"
          />
        </View>
        <View style={styles.name}>
          <TextField
            keyboardType="phone-pad"
            maxLength={20}
            value={emptied === 'phone' ? '' : phone}
            onChangeText={type('phone')}
            onBlur={left}
            placeholder={t('titipanForm.phone')}
            accessibilityLabel={t('titipanForm.phone')}
            testID="intake-phone"
          />
        </View>
      </View>
      {ref.kind !== 'none' && (
        <View style={styles.who}>
          {/* A serial number is long, and each of its digits counts. */}
          <View style={ref.kind === 'plate' ? styles.phone : styles.name}>
            <TextField
              inputRef={refInput}
              purpose={ref.kind === 'plate' ? 'code' : 'reference'}
              mono
              maxLength={60}
              value={dropOff.ref}
              onChangeText={(text) => changeDropOff({ ref: formatRef(ref.kind, text) })}
              placeholder={refName}
              accessibilityLabel={refName}
            />
          </View>
          <View style={ref.kind === 'plate' ? styles.name : styles.phone}>
            <TextField
              purpose="note"
              maxLength={100}
              value={dropOff.item}
              onChangeText={(text) => changeDropOff({ item: text })}
              placeholder={t(ref.kind === 'plate' ? 'titipanForm.vehicle' : 'titipanForm.goods')}
              accessibilityLabel={t(ref.kind === 'plate' ? 'titipanForm.vehicle' : 'titipanForm.goods')}
            />
          </View>
        </View>
      )}
      {check.warn && (
        <Text style={[styles.warn, { color: theme.tonesGold.fg }]}>{t('titipanForm.imeiWarn')}</Text>
      )}
      <View style={styles.lines}>{lines}</View>
      <View style={styles.foot}>
        {(early || sooner) && (
          <Text style={[styles.warn, { color: early ? theme.tonesGold.fg : theme.textSub }]}>
            {early
              ? t('titipanForm.needs', { name: early.name, time: duration(early.minutes) })
              : t('titipanForm.sooner', { name: sooner!.name })}
          </Text>
        )}
        <View style={styles.tiles}>
          <Press
            onPress={() => open('ready')}
            testID="intake-ready"
            style={[styles.tile, { backgroundColor: early ? theme.tonesGold.bg : theme.chip }]}
          >
            <View style={styles.tileHead}>
              <Text style={[styles.tileLabel, { color: theme.textSub }]}>{t('titipanForm.ready')}</Text>
              <I.ChevronD size={18} color={theme.textSub} />
            </View>
            <Text numberOfLines={1} adjustsFontSizeToFit style={styles.when}>
              {whenWord(readyAt, words)}
            </Text>
          </Press>
          {hasBags(settings) && (
            <View style={[styles.bags, { backgroundColor: theme.chip }]}>
              <Text style={[styles.tileLabel, { color: theme.textSub }]}>{t('titipanForm.bags')}</Text>
              <CountStepper
                count={dropOff.bags ?? bagsOfOrder(order)}
                min={1}
                max={99}
                onChange={(bags) => changeDropOff({ bags })}
              />
            </View>
          )}
        </View>
        <SegmentedTabs
          // A sum that is cut would read like another one.
          fullWidth="byLabel"
          segments={[
            { id: 'pickup', label: t('titipanForm.pay.pickup') },
            { id: 'deposit', label: t('titipanForm.pay.deposit', { amount: fmtNum(deposit) }) },
            { id: 'now', label: t('titipanForm.pay.now') },
          ]}
          value={dropOff.pay}
          onChange={(pay) => {
            // A second tap changes how much.
            if (pay === 'deposit' && dropOff.pay === 'deposit' && policy.cashierMayChange) open('deposit');
            changeDropOff({ pay });
          }}
        />
        {cart.discount && (
          <View style={styles.sum}>
            <Text style={[styles.tileLabel, { color: theme.textSub }]}>{t('totals.discount')}</Text>
            <Rupiah amount={-cart.discount.amount} style={styles.tileLabel} />
          </View>
        )}
        {onTop !== 0 && onTopLabel.length > 0 && (
          <View style={styles.sum}>
            <Text style={[styles.tileLabel, { color: theme.textSub }]}>
              {onTopLabel.map((word, at) => (at > 0 ? `, ${String(word).toLowerCase()}` : word))}
            </Text>
            <Rupiah amount={onTop} style={styles.tileLabel} />
          </View>
        )}
        <View style={styles.sum}>
          <View>
            <Text style={styles.totalLabel}>{t('titipanHandover.total')}</Text>
            {discount}
          </View>
          <Text style={[styles.total, isLow && styles.smaller]}>
            <Text style={[styles.symbol, { color: theme.textSub }]}>{'Rp '}</Text>
            {fmtNum(total)}
          </Text>
        </View>
        <PrimaryCta
          testID="intake-save"
          label={label}
          {...(hasLines && !missing && due > 0 && { amount: due })}
          disabled={!hasLines}
          inactive={missing !== null}
          busy={busy}
          onPress={save}
        />
      </View>
      {busy && (
        // What is tapped until the answer would stand on this order, and not be taken in with it.
        <ModalWindow shown label={t('draftBar.saving')} onRequestClose={stay}>
          <View style={styles.cover} />
        </ModalWindow>
      )}
      {sheet === 'ready' && (
        <ReadySheet
          readyAt={readyAt}
          now={clockNow()}
          offsetMin={shop.utcOffsetMin}
          locale={locale}
          onPick={(iso) => changeDropOff({ readyAt: iso })}
          onClose={() => open(null)}
        />
      )}
      {sheet === 'early' && early && (
        <ModalSheet
          open
          onClose={() => open(null)}
          icon={I.Clock}
          iconTone="gold"
          title={t('titipanForm.early')}
          footer={
            <>
              <GhostButton
                onPress={() => {
                  open(null);
                  void takeIn();
                }}
              >
                {t('titipanForm.earlyKeep')}
              </GhostButton>
              <PrimaryCta
                label={t('titipanForm.earlyChange')}
                onPress={() => open('ready')}
                style={styles.change}
              />
            </>
          }
        >
          <Text>
            {t('titipanForm.earlyBody', {
              name: early.name,
              time: duration(early.minutes),
              when: whenWord(readyAt, words),
            })}
          </Text>
        </ModalSheet>
      )}
      {sheet === 'notes' && (
        <NotesSheet
          notes={dropOff.notes}
          onSave={(notes) => changeDropOff({ notes })}
          onClose={() => open(null)}
        />
      )}
      {sheet === 'deposit' && (
        <PadEntrySheet
          open
          title={t('titipanForm.depositTitle')}
          subtitle={t('titipanForm.depositOf', { total: fmtIDR(total) })}
          max={total}
          initial={String(deposit)}
          replaceOnType
          primaryLabel={t('titipanForm.depositUse')}
          onClose={() => open(null)}
          onSubmit={(text) => {
            const typed = Number(text);
            changeDropOff(typed >= total ? { pay: 'now', deposit: null } : { deposit: typed });
            open(null);
          }}
        />
      )}
    </>
  );
}

const stay = () => undefined;

const styles = StyleSheet.create({
  cover: { flex: 1 },
  change: { flex: 1 },
  pane: { flexShrink: 0, minHeight: 0, height: '100%', paddingHorizontal: 16, paddingBottom: 12 },
  head: { height: 60, flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: 4 },
  nota: { flex: 1 },
  kicker: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  no: { fontSize: 22, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
  tool: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  toolLabel: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  who: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  name: { flex: 3, minWidth: 0 },
  phone: { flex: 2, minWidth: 0 },
  warn: { paddingVertical: 4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  lines: { flex: 1, minHeight: 0, marginHorizontal: -16 },
  foot: { gap: 8, paddingTop: 8 },
  tiles: { flexDirection: 'row', gap: 8 },
  tile: { flex: 1, minWidth: 0, paddingVertical: 10, paddingHorizontal: 14, borderRadius: 16 },
  tileLabel: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  tileHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  when: { fontSize: 19, lineHeight: 26, fontWeight: '700', letterSpacing: -0.2 },
  bags: { alignItems: 'center', paddingTop: 10, paddingHorizontal: 6, borderRadius: 16 },
  sum: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  totalLabel: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  total: { fontSize: 32, lineHeight: 40, fontWeight: '700', fontVariant: ['tabular-nums'] },
  smaller: { fontSize: 26, lineHeight: 32 },
  symbol: { fontSize: 20, fontWeight: '500' },
});
