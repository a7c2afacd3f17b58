/*
 * Lays out the tablet shell, with the rail at the left and the bar, the notice and the current
 * view beside it. The view asked for is first checked against the available ones, and the result
 * drives the rail's highlight, the stage and the back button alike. Counts of waiting work are
 * merged into the rail's entries on the way. What the back button hook returns goes on to the exit
 * confirmation sheet.
 */
import { type ReactNode, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Gradient } from '../../kit/Gradient';
import { KeyboardFrame } from '../../kit/keyboard/KeyboardFrame';
import { NoticeRoom } from '../../kit/notice/NoticeRoom';
import { useSubPage } from '../../kit/settings/subPage';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToastsAtEnd } from '../../kit/toast/toastPlace';
import { leaveView, openView, type ShellViews, useCurrentView } from '../currentView';
import { entryOf, hasEntry } from '../hasEntry';
import { NotificationTray } from '../notices/NotificationTray';
import { useChromeOutletParts, useOutletName } from '../outletLabel';
import { ExitConfirmSheet } from '../phone/ExitConfirmSheet';
import { useBackButton } from '../useBackButton';
import { useViewCounts } from '../useViewCounts';
import { ViewStage } from '../ViewStage';
import type { NavEntry } from './navEntries';
import { SETTINGS_KEY, ShellSidebar } from './ShellSidebar';

/** What only the phone has, or what the person may no longer see, gives way to the first entry. */
export function useShownView(views: ShellViews, nav: readonly NavEntry[]): string {
  const asked = useCurrentView();
  // If the view asked for is absent and nav is [a, b] with a view for b alone, the result is b.
  // With no match it is the empty string.
  return views[asked] ? asked : (nav.find(({ key }) => views[key])?.key ?? '');
}

/** Rail, top bar and the current view. The bar is the till's, and redraws without the frame. */
export function TabletFrame(props: {
  views: ShellViews;
  nav: readonly NavEntry[];
  bar: ReactNode;
  /** Stands above every view. */
  notice?: ReactNode;
  drawer?: ReactNode;
}) {
  const { views, nav } = props;
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const name = useOutletName();
  const { merchant } = useChromeOutletParts(name);
  // Memoized, as a new object on each render would defeat the memo of ShellSidebar.
  const outlet = useMemo(() => ({ name, subtitle: merchant ?? undefined }), [name, merchant]);
  const waiting = useViewCounts(views, 'waiting');
  // The entry is spread last, so a badge it brings itself wins over the count from waiting.
  const entries = useMemo(
    () =>
      nav.filter(({ key }) => hasEntry(views, key)).map((entry) => ({ badge: waiting[entry.key], ...entry })),
    [nav, views, waiting],
  );
  const current = useShownView(views, nav);
  useToastsAtEnd();
  const subPage = useSubPage();
  // A sub-page counts only while its own view is shown; one of another view must not take over the
  // back button.
  const inner = subPage?.view === current ? subPage : null;
  const hasEntryOfItsOwn = current === SETTINGS_KEY || entries.some(({ key }) => key === current);
  // Back has an order: the sub-page's own onBack comes first, then leaveView for a view that has
  // no entry in the rail. For a view with an entry the last argument is undefined, and the hook
  // works from the current key and that of the first entry.
  const exiting = useBackButton(
    current,
    entries[0]?.key ?? current,
    inner?.onBack ?? (hasEntryOfItsOwn ? undefined : leaveView),
  );

  return (
    <Gradient colors={theme.frameGradient ?? [theme.surface]} direction="diagonal" style={styles.frame}>
      <View style={[styles.paper, { backgroundColor: theme.surface }]}>
        <ShellSidebar
          items={entries}
          activeKey={entryOf(views, current)}
          onSelect={openView}
          onOpenSettings={views[SETTINGS_KEY] && openView}
          settingsActive={current === SETTINGS_KEY}
          outlet={outlet}
          drawer={props.drawer}
        />
        <View
          style={[
            styles.main,
            { paddingTop: insets.top, paddingRight: insets.right, paddingBottom: insets.bottom },
          ]}
        >
          {props.bar}
          <NoticeRoom>{props.notice}</NoticeRoom>
          <View role="main" style={styles.main}>
            <KeyboardFrame>
              <ViewStage views={views} current={current} />
            </KeyboardFrame>
          </View>
        </View>
      </View>
      <NotificationTray />
      <ExitConfirmSheet {...exiting} />
    </Gradient>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  paper: { flex: 1, flexDirection: 'row' },
  main: { flex: 1, minWidth: 0 },
});
