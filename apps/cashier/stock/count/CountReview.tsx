import type { CountFigure } from '@meradin/wire/stock/stockCounts';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { outletDayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { useGuarded } from '../../session/approval/useGuarded';
import { useUnsyncedTexts } from '../unsyncedTexts';
import { cancelCount, countDesk, finishCount, leaveReview } from './countDesk';
import { type CountLine, expectedIn, foundIn } from './countLines';
import { changeOf, differenceOf, signed } from './countTexts';

interface Variance {
  line: CountLine;
  figure: CountFigure;
  difference: { amount: string; isLess: boolean };
}

/** What isn't as it should be, the dearest first, and the one button that books all of it. */
export function CountReview(props: {
  lines: ReadonlyMap<string, CountLine>;
  /** How many of those that were to be counted nobody has. */
  left: number;
  onOpen: (line: CountLine) => void;
}) {
  const t = useT();
  const toast = useToast();
  const { figures, waiting, ending, tills } = useStore(countDesk);
  const unsynced = useUnsyncedTexts(tills);
  const isOffline = useOnlineStatus() === 'offline';
  const { isOffered, run } = useGuarded('inventory.adjust', { title: t('stock.place.count') });
  const { busy, attempt } = useAttempt({ inToast: true });

  const known = [...figures.values()];
  const skipped = known.filter((figure) => figure.skipped);
  const rows = variances(t, known, props.lines);
  const worth = rows.reduce((sum, { figure }) => sum + (figure.worth_minor ?? 0), 0);
  const scannedShort = rows.filter(({ figure, difference }) => figure.is_scanned && difference.isLess);
  const booked = known.length - skipped.length;
  const first = known.filter((figure) => !figure.skipped && expectedIn(figure) === null).length;
  const namesOf = (skippedFor: (reason: CountFigure['skipped']) => boolean) =>
    skipped
      .flatMap(({ skipped, item_variant_id: id }) => (skippedFor(skipped) && props.lines.get(id)?.name) || [])
      .join(', ');
  const unweighed = namesOf((reason) => reason === 'unweighed');
  const others = namesOf((reason) => reason !== 'unweighed');

  const found = [
    worth !== 0 && fmtIDR(worth),
    rows.map(({ line, difference }) => `${line.name} ${signed(difference)}`).join(', '),
  ];
  const about = found.filter(Boolean).join(' · ') || t('count.noDifference');
  const finish = () =>
    run(
      (approval) =>
        attempt(async () => {
          const done = await finishCount(approval?.token);
          if (!done) return;
          const { counted: n, differences } = done;
          toast.show(t('count.finishedTpl', { n, differences }), { tone: 'success' });
        }),
      { subtitle: about },
    );
  const cancel = () =>
    run(
      (approval) =>
        attempt(async () => {
          await cancelCount(approval?.token);
          toast.show(t('count.cancelled'));
        }),
      { subtitle: t('count.cancel') },
    );
  return (
    <>
      <SheetHeader title={t('count.reviewTitle')} onClose={leaveReview} margin={16} />
      <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
        {first > 0 && <SubText style={styles.hint}>{t('count.firstTpl', { n: first })}</SubText>}
        {rows.length === 0 && booked > first && (
          <SubText style={styles.hint}>{t('count.noDifference')}</SubText>
        )}
        {scannedShort.length > 0 && (
          <Note tone="gold">
            {t('count.scannedShortTpl', { names: scannedShort.map(({ line }) => line.name).join(', ') })}
          </Note>
        )}
        {rows.map((row) => (
          <VarianceRow key={row.line.key} {...row} onPress={() => props.onOpen(row.line)} />
        ))}
        {props.left > 0 && <SubText style={styles.hint}>{t('count.leftTpl', { n: props.left })}</SubText>}
        {unweighed !== '' && <Note tone="gold">{t('countBoth.unweighedTpl', { names: unweighed })}</Note>}
        {others !== '' && <Note tone="gold">{t('count.skippedTpl', { names: others })}</Note>}
      </ScrollView>
      <View style={styles.foot}>
        {waiting.length > 0 && <Note tone="gold">{t('count.unsentTpl', { n: waiting.length })}</Note>}
        {unsynced.map((text) => (
          <Note key={text} tone="gold">
            {text}
          </Note>
        ))}
        {ending && !busy && <Note tone="gold">{t('stock.unsure')}</Note>}
        {worth !== 0 && (
          <View style={styles.total}>
            <Text style={styles.name}>{t('count.totalWorth')}</Text>
            <Text style={styles.worth}>{fmtIDR(worth)}</Text>
          </View>
        )}
        <PrimaryCta
          label={
            isOffline
              ? t('stock.save.offline')
              : ending
                ? t('stock.save.again')
                : t('count.finishTpl', { n: booked })
          }
          busy={busy}
          disabled={!isOffered || isOffline || waiting.length > 0 || booked === 0}
          onPress={() => void finish()}
          testID="count-finish"
        />
        <TwoTapButton
          label={t('count.cancel')}
          confirm={t('count.cancelSure')}
          disabled={busy || isOffline || !isOffered || ending !== null}
          onConfirmed={() => void cancel()}
        />
      </View>
    </>
  );
}

function variances(
  t: Translate,
  figures: readonly CountFigure[],
  lines: ReadonlyMap<string, CountLine>,
): Variance[] {
  const found = figures.flatMap((figure): Variance[] => {
    const line = lines.get(figure.item_variant_id);
    if (!line || figure.skipped) return [];
    const difference = differenceOf(t, line, foundIn(figure), expectedIn(figure));
    return difference ? [{ line, figure, difference }] : [];
  });
  const size = ({ figure }: Variance) => [
    Math.abs(figure.worth_minor ?? 0),
    Math.abs(Number(figure.counted) - Number(figure.expected)),
  ];
  return found.sort((a, b) => size(b)[0]! - size(a)[0]! || size(b)[1]! - size(a)[1]!);
}

function VarianceRow({ line, figure, difference, onPress }: Variance & { onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const tone = difference.isLess ? theme.tonesRose : theme.tonesGold;
  const changed = t('count.changeTpl', changeOf(t, line, expectedIn(figure)!, foundIn(figure)));
  const locale = useLocale();
  const offset = outletUtcOffsetMin(useTillPairing()?.outletId ?? '');
  const time = outletDayTime(figure.counted_at, offset, locale);
  const about = [changed, [figure.counted_by, time].filter(Boolean).join(' ')].join(' · ');
  const amount = signed(difference);
  return (
    <Press
      label={`${line.name}, ${about}, ${amount}`}
      onPress={onPress}
      style={[styles.row, { borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {line.name}
        </Text>
        <MutedText numberOfLines={2} style={styles.note}>
          {about}
        </MutedText>
      </View>
      <View style={styles.figures}>
        <Text style={[styles.worth, { color: tone.fg }]}>{amount}</Text>
        {figure.worth_minor !== undefined && (
          <MutedText style={styles.note}>{fmtIDR(figure.worth_minor)}</MutedText>
        )}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  // On a phone it lies in a sheet that is as high as its content, where `flex: 1` is no height.
  list: { flexGrow: 1, flexShrink: 1 },
  rows: { paddingHorizontal: 16, paddingBottom: 12 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    borderBottomWidth: 1,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  figures: { alignItems: 'flex-end', gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17, fontVariant: ['tabular-nums'] },
  worth: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  hint: { paddingVertical: 12, fontSize: 14, lineHeight: 20 },
  total: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  foot: { gap: 8, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 12 },
});
