/*
 * Offers the scopes a stock count can begin with, and shows how the last one ended. The shelves
 * come from the parent and supply the numbers beside the choices, while the state of the count
 * comes from the shared countDesk store. As long as the open count is undefined the page shows
 * placeholder rows, or the load error with a retry, and no choice can be made. Once it is known,
 * pressing a choice goes through useAttempt to beginCount, which disables the choices while busy
 * and puts a failure above them.
 */
import type { OpenCount } from '@meradin/wire/stock/stockCounts';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { outletDayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { I, type IconComponent } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { LoadError } from '../../kit/settings/LoadError';
import { Note } from '../../kit/settings/Note';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Tray } from '../../kit/Tray';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { PlaceHead } from '../PlaceHead';
import { beginCount, countDesk, dropWaiting, readCounts } from './countDesk';
import type { Shelf } from './countLines';

/** What to count this evening. */
export function CountStart({ shelves }: { shelves: readonly Shelf[] }) {
  const t = useT();
  // CountView shows this page only while there is no open count, so open is either undefined, not
  // yet known, or empty, known to be none. Only the second state may show the choices.
  const { open, moved, waiting, error } = useStore(countDesk);
  const { busy, problem, attempt } = useAttempt();
  // Shelves with 5, 3 and 2 lines give 10 for the choice of everything. A total of 0 disables that
  // choice, since there would be nothing to count.
  const total = shelves.reduce((sum, { lines }) => sum + lines.length, 0);
  // Called while rendering, with the scope, and gives back the handler for the press. Without the
  // second arrow each render would begin a count.
  const begin = (about: Pick<OpenCount, 'scope' | 'category_id'>) => () =>
    void attempt(() => beginCount(about));
  // Tells how many figures are still waiting. It is built on every render but shown only when
  // there is at least one, together with the button that drops them.
  const late = `${t('count.lateTpl', { n: waiting.length })} ${t('count.lateHint')}`;
  // With a single shelf, its category would hold the same lines as the choice of everything, so
  // the list and its heading are left out.
  const categories = shelves.length > 1 ? shelves : [];
  // An error counts only while nothing is known. After a successful read, a later error in the
  // store does not take the choices away.
  const isUnknown = open === undefined;
  return (
    <Tray>
      <ScrollView contentContainerStyle={styles.page}>
        <PlaceHead title={t('stock.place.count')} style={styles.head} />
        {isUnknown && error === null && <SkeletonRows />}
        {isUnknown && error !== null && (
          <LoadError
            message={translateApiError(error, t, 'count.loadFailed')}
            onRetry={() => void readCounts()}
          />
        )}
        {!isUnknown && (
          <>
            <View style={styles.question}>
              <Text style={styles.title}>{t('count.title')}</Text>
              <SubText style={styles.hint}>{t('count.hint')}</SubText>
            </View>
            {waiting.length > 0 && (
              <View>
                <Note tone="gold">{late}</Note>
                <GhostButton onPress={dropWaiting}>{t('count.lateDrop')}</GhostButton>
              </View>
            )}
            <ProblemText style={styles.hint}>{problem}</ProblemText>
            <Choice
              icon={I.Layers}
              label={t('count.scope.all')}
              count={total}
              disabled={busy || total === 0}
              onPress={begin({ scope: 'all' })}
            />
            {moved > 0 && (
              <Choice
                icon={I.Swap}
                label={t('count.scope.moved')}
                count={moved}
                disabled={busy}
                onPress={begin({ scope: 'moved' })}
              />
            )}
            {categories.length > 0 && <SubText style={styles.heading}>{t('count.oneCategory')}</SubText>}
            {categories.map(({ id, name, lines }) => (
              <Choice
                key={id}
                label={name || t('count.noCategory')}
                count={lines.length}
                disabled={busy}
                onPress={begin({ scope: 'category', category_id: id || undefined })}
              />
            ))}
            <LastCount />
          </>
        )}
      </ScrollView>
    </Tray>
  );
}

/**
 * One large button with its number. The number is also part of the spoken label, as in "Semua
 * barang, 3", which is the name the tests look for. The icon is optional, and the label takes the
 * remaining width on up to two lines.
 */
function Choice(props: {
  icon?: IconComponent;
  label: string;
  count: number;
  disabled: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <Press
      label={`${props.label}, ${props.count}`}
      disabled={props.disabled}
      onPress={props.onPress}
      style={({ pressed }) => [
        styles.choice,
        { backgroundColor: pressed ? theme.chip : theme.surface, boxShadow: theme.liftShadow },
      ]}
    >
      {Icon && <Icon size={20} color={theme.textSub} />}
      <Text numberOfLines={2} style={styles.label}>
        {props.label}
      </Text>
      <SubText style={styles.count}>{props.count}</SubText>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

/**
 * Reads the store itself, so the page need not pass anything down. It draws nothing when no
 * earlier count is known.
 */
function LastCount() {
  const t = useT();
  const locale = useLocale();
  const { last, outletId } = useStore(countDesk);
  if (!last) return null;
  // Uses the offset of the outlet rather than the clock of the device, so the closing time reads
  // the same on a tablet set to another zone.
  const when = outletDayTime(last.closed_at, outletUtcOffsetMin(outletId), locale);
  const result = t('count.lastResultTpl', { n: last.counted, differences: last.differences });
  // A worth of zero, or none at all, adds no text, and the line then ends after the number of
  // differences.
  const worth = last.worth_minor ? `, ${t('count.worthTpl', { amount: fmtIDR(last.worth_minor) })}` : '';
  return (
    <SubText style={[styles.hint, styles.last]}>
      {`${t('count.lastTpl', { when, who: last.closed_by })}\n${result}${worth}`}
    </SubText>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 560, alignSelf: 'center', gap: 6, padding: 16, paddingBottom: 32 },
  head: { marginLeft: -12 },
  question: { gap: 4, paddingTop: 8, paddingBottom: 10 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  hint: { fontSize: 14, lineHeight: 20 },
  heading: { paddingTop: 16, paddingBottom: 2, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  choice: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  label: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  last: { paddingTop: 20 },
});
