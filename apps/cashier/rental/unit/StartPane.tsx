import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalPackageOnSale } from '@meradin/domain/rental/price/dayWindow';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import type { RentalMode } from '@meradin/domain/rental/types';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { CountStepper } from '../../kit/controls/CountStepper';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { outletClockAt } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { SectionLabel } from '../../kit/settings/SectionLabel';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { rentalRateNow } from '../board/useRentalTiles';
import { startGuestName } from '../session/guest';
import { startPlayerList } from '../session/openTable';
import { rentalNow } from '../session/rentalStore';
import { undoStart } from '../session/rentalUndo';
import { startRental } from '../session/rentalWrites';
import { menuChoices, variantPrices } from '../settings/packages/menuChoices';
import {
  beginStart,
  changeStart,
  endStart,
  readLastDuration,
  rememberLastDuration,
  useStartDraft,
} from './startDraft';

const DURATIONS = [0, 60, 120, 180];

/** What a free unit offers. Everything has a default: most starts are one press. */
export function StartPane(props: {
  outletId: string;
  tableId: string;
  code: string;
  config: RentalConfig;
  onStarted: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const { outletId, tableId, code, config } = props;
  const draft = useStartDraft();
  const [isPicking, setPicking] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState('');

  const kelasId = config.units.find(({ table_id }) => table_id === tableId)?.kelas_id;
  const categoryId = config.kelas.find(({ id }) => id === kelasId)?.category_id ?? '';
  useEffect(() => beginStart(tableId, readLastDuration(categoryId) ?? 0), [tableId, categoryId]);
  if (draft?.tableId !== tableId) return null;

  const nowSec = rentalNow(outletId);
  const offset = config.outlets.find(({ id }) => id === outletId)?.utc_offset_min ?? 420;
  const clock = (at: number) => outletClockAt(at * 1000, offset, locale);
  const ofKind = (kind: string) =>
    config.packages.filter((sold) => sold.kind === kind && sold.kelas_id === kelasId);
  const [packages, tickets] = [ofKind('table'), ofKind('ticket')];
  const modes: RentalMode[] = [
    'open',
    ...(packages.length > 0 ? ['package' as const] : []),
    ...(tickets.length > 0 ? ['open_table' as const] : []),
  ];
  const sold = draft.mode === 'package' ? packages : draft.mode === 'open_table' ? tickets : [];
  const chosen =
    sold.find(({ id }) => id === draft.packageId) ??
    sold.find((each) => isOnSale(config, tableId, each, nowSec));
  const perHour = rentalRateNow(config, tableId, nowSec, draft.member !== null);
  const isReady = draft.mode === 'open' || chosen !== undefined;

  const start = async () => {
    if (isBusy || !isReady) return;
    setBusy(true);
    setError('');
    try {
      const { member, mode, minutes, players } = draft;
      const { sessionId } = await startRental({
        outletId,
        tableId,
        mode,
        packageId: chosen?.id ?? null,
        memberCustomerId: member?.id ?? null,
        guestName: startGuestName({
          memberCustomerId: member?.id ?? null,
          existingOrderId: null,
          guestName: draft.guestName,
        }),
        variantPrices: variantPrices(menuChoices(getCatalog().items, locale), getTillOutlet()),
        players: mode === 'open_table' ? startPlayerList({ bonIsPlayer1: true, count: players }) : [],
        alarmMinutes: mode === 'package' ? (chosen?.duration_min ?? null) : mode === 'open' ? minutes : null,
        nowSec: rentalNow(outletId),
        ids: draft.ids,
      });
      if (mode === 'open') rememberLastDuration(categoryId, minutes);
      endStart();
      toast.show(t('rental.toast.startedTpl', { code }), {
        tone: 'success',
        action: {
          label: t('rental.toast.undo'),
          onPress: () => {
            undoStart(sessionId).catch((failure) =>
              toast.show(translateApiError(failure, t, 'rental.undoFailed'), { tone: 'danger' }),
            );
          },
        },
      });
      props.onStarted();
    } catch (failure) {
      setError(translateApiError(failure, t, 'rental.start.failed'));
    } finally {
      setBusy(false);
    }
  };

  return (
    <View style={styles.pane}>
      <View style={styles.form}>
        {modes.length > 1 && (
          <SegmentedTabs
            fullWidth
            segments={modes.map((id) => ({ id, label: t(`rental.mode.${id}`) }))}
            value={draft.mode}
            onChange={(mode) => changeStart({ mode, packageId: null })}
          />
        )}
        {draft.mode === 'open' && (
          <View style={styles.part}>
            <SectionLabel>{t('rental.start.remind')}</SectionLabel>
            <View style={styles.chips}>
              {DURATIONS.map((minutes) => (
                <SelectChip
                  key={minutes}
                  label={
                    minutes === 0 ? t('rental.start.noAlarm') : t('rental.hoursTpl', { n: minutes / 60 })
                  }
                  selected={draft.minutes === minutes}
                  onPress={() => changeStart({ minutes })}
                  style={styles.chip}
                />
              ))}
            </View>
          </View>
        )}
        {sold.map((each) => {
          const onSale = isOnSale(config, tableId, each, nowSec);
          const isChosen = chosen?.id === each.id;
          return (
            <Press
              key={each.id}
              label={`${each.name} ${fmtNum(each.price)}`}
              selected={isChosen}
              disabled={!onSale}
              onPress={() => changeStart({ packageId: each.id })}
              style={[
                styles.package,
                { borderColor: isChosen ? theme.chosen : theme.chipBorder },
                !onSale && styles.faded,
              ]}
            >
              <View style={styles.grow}>
                <Text numberOfLines={2} style={styles.name}>
                  {each.name}
                </Text>
                <Text style={[styles.sub, { color: theme.textMuted }]}>
                  {onSale
                    ? t('rental.start.endsTpl', { time: clock(nowSec + each.duration_min * 60) })
                    : t('rental.start.notNow')}
                </Text>
              </View>
              <Text style={styles.price}>{fmtNum(each.price)}</Text>
            </Press>
          );
        })}
        {draft.mode === 'open_table' && (
          <View style={styles.players}>
            <Text style={[styles.name, styles.grow]}>{t('rental.start.players')}</Text>
            <CountStepper
              count={draft.players}
              min={1}
              max={20}
              onChange={(players) => changeStart({ players })}
            />
          </View>
        )}
        <View style={styles.guest}>
          <View style={styles.grow}>
            {draft.member ? (
              <Press
                label={t('rental.start.dropMemberTpl', { name: draft.member.name })}
                onPress={() => changeStart({ member: null })}
                style={[styles.member, { backgroundColor: theme.chip }]}
              >
                <Text numberOfLines={1} style={[styles.name, styles.grow]}>
                  {draft.member.name}
                </Text>
                <I.X size={18} color={theme.textSub} />
              </Press>
            ) : (
              <TextField
                value={draft.guestName}
                onChangeText={(guestName) => changeStart({ guestName })}
                placeholder={t('rental.start.guest')}
                accessibilityLabel={t('rental.start.guest')}
                maxLength={80}
                returnKeyType="done"
              />
            )}
          </View>
          <Press
            label={t('rental.start.member')}
            onPress={() => setPicking(true)}
            style={[styles.find, { backgroundColor: theme.chip }]}
          >
            <I.User size={20} color={theme.textSub} />
          </Press>
        </View>
        {error !== '' && <Note tone="danger">{error}</Note>}
      </View>
      <View style={styles.foot}>
        {perHour !== null && draft.mode === 'open' && (
          <Text style={[styles.sub, { color: theme.textSub }]}>
            {t('rental.card.perHourTpl', { price: fmtNum(perHour) })}
          </Text>
        )}
        <PrimaryCta
          testID="rental-start"
          label={t('rental.start.goTpl', { code })}
          disabled={!isReady}
          busy={isBusy}
          onPress={start}
        />
      </View>
      <CustomerSearchSheet
        open={isPicking}
        onClose={() => setPicking(false)}
        onPick={({ id, name }) => {
          changeStart({ member: { id, name }, guestName: '' });
          setPicking(false);
        }}
      />
    </View>
  );
}

function isOnSale(
  config: RentalConfig,
  tableId: string,
  { sales_days, sales_start_min, sales_end_min }: RentalConfig['packages'][number],
  at: number,
): boolean {
  try {
    const terms = { salesDays: sales_days, salesStartMin: sales_start_min, salesEndMin: sales_end_min };
    return rentalPackageOnSale(terms, buildRentalSnapshot(config, tableId, at), at);
  } catch {
    return false;
  }
}

const styles = StyleSheet.create({
  pane: { flex: 1, gap: 16 },
  form: { flex: 1, gap: 16 },
  part: { gap: 8 },
  chips: { flexDirection: 'row', gap: 8 },
  chip: { flex: 1 },
  package: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  faded: { opacity: 0.55 },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  price: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  players: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  guest: { flexDirection: 'row', gap: 8 },
  member: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  find: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  foot: { gap: 8 },
});
