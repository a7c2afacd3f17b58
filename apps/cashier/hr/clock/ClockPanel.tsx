/*
 * Lays out the camera, the time, today's list and the punch buttons, with two sheets over them. A
 * tapped button starts clockIn at once, or, where no face is known, opens the NameSheet, whose
 * pick starts clockIn with that person. The panel keeps today's attendance fresh by loading it on
 * a timer and whenever the outbox count reaches zero. The employees without a face, filtered from
 * it, decide between the two ways and fill the NameSheet.
 */
import type { PunchKind } from '@meradin/wire/hr/attendance';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { loadAttendanceToday, useAttendanceToday } from '../../api/hr/today';
import { attendanceCounts } from '../../api/outbox/files/attendance';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CameraBox } from './CameraBox';
import { clockIn, leaveClock } from './clock';
import { NameSheet } from './NameSheet';
import { PunchButtons } from './PunchButtons';
import { ReportSheet } from './ReportSheet';
import { SideList, TimeNow } from './SideList';

const PANES_FROM = 900;
const WIDE_FROM = 1200;
const FOLLOW_MS = 60_000;
/** What time, links and buttons take below the camera; the list between them scrolls by itself. */
const LEAST_BELOW = 210;
const BREAK_BUTTONS = 52;
const NONE = { pending: 0, refused: 0 };

/** People come and leave here, one after the other, with their bags still on. */
export function ClockPanel() {
  const t = useT();
  const theme = useThemeOnly();
  const { width, height } = useWindowDimensions();
  const today = useAttendanceToday();
  const [naming, setNaming] = useState<PunchKind | null>(null);
  const [reports, setReports] = useState(false);
  const { pending } = useOutboxValue(attendanceCounts, NONE);
  // Runs on mount and whenever the count changes, but loads only at 0: going from 2 to 1 loads
  // nothing, going from 1 to 0 does.
  useEffect(() => {
    // Whoever has been sent meanwhile stands on the list.
    if (pending === 0) void loadAttendanceToday();
  }, [pending]);
  // The empty dependency list keeps one timer for as long as the panel is mounted. Without the
  // cleanup it would go on loading after the panel has gone.
  useEffect(() => {
    const follow = setInterval(() => void loadAttendanceToday(), FOLLOW_MS);
    return () => {
      clearInterval(follow);
      leaveClock();
    };
  }, []);

  const unknown = today?.employees.filter(({ has_face }) => !has_face) ?? [];
  // Before today is loaded this compares 0 < 1, so a tap goes to the camera. With 5 employees of
  // whom 2 have no face, 2 < 5 does the same. With 5 of 5 it is false, and a tap asks for the name
  // first.
  const knowsFaces = unknown.length < (today?.employees.length ?? 1);
  const tap = (kind: PunchKind) => (knowsFaces ? void clockIn(kind) : setNaming(kind));
  const hasPanes = width >= PANES_FROM;
  // At height 800 the camera gets 352; at 500 the share would be 220, so the floor of 230 holds.
  const camera = Math.max(230, height * 0.44);
  // As a minHeight this wins over the page's height of 100%. At height 400 without breaks it is
  // 230 + 210 = 440, so the page scrolls instead of squeezing the buttons.
  const least = camera + LEAST_BELOW + (today?.has_breaks ? BREAK_BUTTONS : 0);
  const links = (
    <View style={styles.links}>
      {knowsFaces && unknown.length > 0 && (
        <Press onPress={() => setNaming('in')} style={styles.link}>
          <SubText style={styles.linkText}>{t('hr.clock.noFace')} </SubText>
          <Text style={styles.linkWord}>{t('hr.clock.pickName')}</Text>
        </Press>
      )}
      <Press onPress={() => setReports(true)} style={styles.link}>
        <SubText style={styles.linkText}>{t('hr.clock.notKnown')} </SubText>
        <Text style={styles.linkWord}>{t('hr.clock.report')}</Text>
      </Press>
    </View>
  );
  const nobody = today?.employees.length === 0 && (
    <SubText style={styles.nobody}>{t('hr.clock.nobody')}</SubText>
  );
  // Until today is loaded, `today?.in.length !== 0` compares undefined with 0 and is true, so the
  // buttons go by the hour alone. Only a loaded, empty list says that nobody is in.
  return (
    <View style={[styles.panel, { backgroundColor: theme.surface }]}>
      <ScrollView contentContainerStyle={[styles.page, hasPanes ? styles.row : { minHeight: least }]}>
        <CameraBox style={hasPanes ? styles.fill : { height: camera }} />
        <View style={[styles.side, hasPanes && [styles.beside, { width: width >= WIDE_FROM ? 420 : 340 }]]}>
          <TimeNow isSmall={!hasPanes} />
          {nobody || <SideList today={today} pending={pending} />}
          {links}
          <PunchButtons
            hasBreaks={today?.has_breaks ?? false}
            isAnyoneIn={today?.in.length !== 0}
            onTap={tap}
          />
        </View>
      </ScrollView>
      <NameSheet
        kind={naming}
        people={unknown}
        onClose={() => setNaming(null)}
        onPick={(kind, id) => {
          setNaming(null);
          void clockIn(
            kind,
            unknown.find((one) => one.id === id),
          );
        }}
      />
      <ReportSheet open={reports} people={today?.employees ?? []} onClose={() => setReports(false)} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0, overflow: 'hidden' },
  page: { height: '100%' },
  row: { flexDirection: 'row' },
  fill: { flex: 1 },
  side: { flexShrink: 1, flexGrow: 1, minHeight: 0, padding: 16, paddingTop: 14 },
  beside: { flexGrow: 0, flexShrink: 0, padding: 24, paddingTop: 20 },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 20 },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
  linkText: { fontSize: 14, lineHeight: 20 },
  linkWord: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  nobody: { flex: 1, paddingVertical: 16, fontSize: 15, lineHeight: 22 },
});
