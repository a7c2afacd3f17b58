/*
 * Draws the board's top bar: station tabs, counts of late and allergy rounds, the state of
 * connection and printer, and the buttons. It keeps no state; each press goes to a callback and
 * the result comes back as props. The narrow flag rearranges it: the tabs move to a row of their
 * own, one count is shown at most, and the all-day and served buttons and the printer icon are
 * left out.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { BoardSummary, StationTab, SyncTone } from './boardModel';

interface HeaderProps {
  /**
   * Shown when narrow or when there are no tabs, since on a wide bar the tabs take its place. If
   * empty, a general title stands in.
   */
  outletName: string;
  narrow: boolean;
  tabs: readonly StationTab[];
  /**
   * Compared with each tab's station exactly as it is, blanks included. Only the label is trimmed,
   * so pass back the value that onStation gave.
   */
  station: string;
  summary: BoardSummary;
  sync: SyncTone;
  /** Whether the tickets that should come out here do; null where none should. */
  prints: boolean | null;
  allDayOpen: boolean;
  onStation: (station: string) => void;
  onPill: (pill: 'late' | 'allergy') => void;
  onAllDay: () => void;
  onServed: () => void;
  onHealth: () => void;
  onMenu: () => void;
}

/** What to look at, and what is wrong. On a phone the rest is in the menu. */
export function KitchenHeader(props: HeaderProps) {
  const t = useT();
  const tokens = useKitchenTokens();
  const { narrow, tabs, summary } = props;
  // False when there are no tabs, and the bar relies on that to show the outlet's name instead. An
  // empty station is labelled as all stations, one of blanks only as the main one.
  const stations = tabs.length > 0 && (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={narrow ? styles.tabsNarrow : styles.tabs}
      contentContainerStyle={styles.row}
    >
      {tabs.map(({ station, count }) => (
        <Tab
          key={station}
          label={station.trim() || t(`kitchenMode.station.${station ? 'main' : 'all'}`)}
          count={count}
          active={station === props.station}
          onPress={() => props.onStation(station)}
        />
      ))}
    </ScrollView>
  );
  // Gives false for a count of 0, which lets the narrow bar fall back from allergy to late. With 3
  // late and 1 allergy, a narrow bar shows only the allergy count, while a wide one shows late,
  // then allergy. The key is needed because the wide bar puts both in an array.
  const pill = (kind: 'late' | 'allergy') =>
    summary[kind] > 0 && (
      <Press key={kind} onPress={() => props.onPill(kind)} reach={12}>
        <KText style={[styles.trouble, { color: tokens.lateWord }]}>
          {t(`kitchenMode.head.${kind}`, { n: summary[kind] })}
        </KText>
      </Press>
    );
  // Connection and printer share one button, which opens the health view. When sync is down the
  // icon itself changes and has no dot; otherwise the dot tells live from any other tone. A prints
  // of null hides the printer icon, while false shows it in the warning colour.
  return (
    <View style={{ backgroundColor: tokens.surface }}>
      <View style={[styles.head, narrow && styles.headNarrow]}>
        {(narrow || !stations) && (
          <KText role="heading" numberOfLines={1} style={[styles.name, { color: tokens.ink }]}>
            {props.outletName || t('kitchenMode.title')}
          </KText>
        )}
        {!narrow && stations}
        <View style={styles.pills}>
          {narrow ? pill('allergy') || pill('late') : [pill('late'), pill('allergy')]}
        </View>
        <View style={styles.space} />
        {!narrow && (
          <>
            <HeadButton
              icon={I.Sigma}
              label={t('kitchenMode.allDay')}
              active={props.allDayOpen}
              onPress={props.onAllDay}
            />
            <HeadButton icon={I.History} label={t('kitchenMode.served')} onPress={props.onServed} />
          </>
        )}
        <Press label={t('kitchenMode.health.open')} onPress={props.onHealth} style={styles.health}>
          <View style={styles.icon}>
            {props.sync === 'down' ? (
              <I.WifiOff size={24} color={tokens.lateWord} />
            ) : (
              <>
                <I.Wifi size={24} color={tokens.ink2} />
                <Dot color={props.sync === 'live' ? tokens.okDot : tokens.offline.rule} />
              </>
            )}
          </View>
          {props.prints !== null && !narrow && (
            <View style={styles.icon}>
              <I.Print size={24} color={props.prints ? tokens.ink2 : tokens.lateWord} />
              <Dot color={props.prints ? tokens.okDot : tokens.strip.late} />
            </View>
          )}
        </Press>
        <Press label={t('kitchenMode.menu.title')} onPress={props.onMenu} style={styles.icon}>
          <I.Menu size={24} color={tokens.ink2} />
        </Press>
      </View>
      {narrow && stations}
    </View>
  );
}

/**
 * Placed absolutely, so it has to sit inside a box with the icon style. Its border has the bar's
 * own colour, which sets it apart from the icon it overlaps.
 */
function Dot({ color }: { color: string }) {
  const { surface } = useKitchenTokens();
  return <View style={[styles.dot, { backgroundColor: color, borderColor: surface }]} />;
}

/**
 * The count is paler than the label unless the tab is active, when both take the chosen colour.
 */
function Tab(props: { label: string; count: number; active: boolean; onPress: () => void }) {
  const tokens = useKitchenTokens();
  const { fg, bg } = props.active ? tokens.chosen : { fg: tokens.ink2, bg: tokens.raised };
  return (
    <Press
      role="tab"
      selected={props.active}
      onPress={props.onPress}
      style={[styles.tab, { backgroundColor: bg }]}
    >
      <KText style={[styles.tabText, props.active && styles.strong, { color: fg }]}>{props.label}</KText>
      <KText style={[styles.tabText, styles.strong, { color: props.active ? fg : tokens.ink3 }]}>
        {props.count}
      </KText>
    </Press>
  );
}

/**
 * Leave active out for a button that opens something without staying pressed, as the served one
 * does; it is then drawn as not chosen.
 */
function HeadButton(props: { icon: IconComponent; label: string; active?: boolean; onPress: () => void }) {
  const tokens = useKitchenTokens();
  const { fg, bg } = props.active ? tokens.chosen : { fg: tokens.ink, bg: tokens.raised };
  return (
    <Press selected={props.active} onPress={props.onPress} style={[styles.tab, { backgroundColor: bg }]}>
      <props.icon size={18} color={fg} />
      <KText style={[styles.buttonText, { color: fg }]}>{props.label}</KText>
    </Press>
  );
}

/**
 * The dot's offsets fit a 24 icon centred in a 48 box. The icon spans 12 to 36 both ways, the dot
 * 25 to 39 across and 24 to 38 down, so it covers the lower right corner. Change the three sizes
 * together.
 */
const styles = StyleSheet.create({
  head: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 18 },
  headNarrow: { minHeight: 56, paddingHorizontal: 12 },
  name: { flexShrink: 1, fontSize: 20, lineHeight: 26, fontWeight: '800' },
  tabs: { flexGrow: 0, flexShrink: 1 },
  tabsNarrow: { flexGrow: 0, paddingHorizontal: 12, paddingBottom: 8 },
  row: { flexDirection: 'row', gap: 8 },
  tab: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderRadius: 14,
    paddingHorizontal: 16,
  },
  tabText: { fontSize: 16, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  buttonText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  strong: { fontWeight: '700' },
  pills: { flexDirection: 'row', gap: 20, paddingLeft: 12 },
  trouble: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  space: { flex: 1 },
  health: { flexDirection: 'row' },
  icon: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  dot: {
    position: 'absolute',
    right: 9,
    bottom: 10,
    width: 14,
    height: 14,
    borderRadius: 7,
    borderWidth: 2.5,
  },
});
