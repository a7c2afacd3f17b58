/*
 * Puts the phone's shell together around the current view and decides which header, tabs and rows
 * go with it. The view that was asked for is first checked against those that exist; from the
 * result follow the header's kind, the lit tab and what going back means. A view with a tab gets
 * the main header, another one a sub header with a back button. Tabs and rows come from the same
 * views, so what has no tab can still be reached through the list.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { serverDown, useConnectivity, useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { KeyboardFrame } from '../../kit/keyboard/KeyboardFrame';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { NoticeRoom } from '../../kit/notice/NoticeRoom';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { useSubPage } from '../../kit/settings/subPage';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { leaveView, MORE, openView, type ShellViews, useCurrentView } from '../currentView';
import { hasEntry } from '../hasEntry';
import { NotificationTray, openNotificationTray } from '../notices/NotificationTray';
import { useUnreadCount } from '../notices/notifications';
import { useOutletName } from '../outletLabel';
import { chooseSettingsPanel } from '../settingsPanel';
import { useOutboxCounts } from '../sync/useOutboxCounts';
import { useBackButton } from '../useBackButton';
import { useViewCounts } from '../useViewCounts';
import { ViewStage } from '../ViewStage';
import { ExitConfirmSheet } from './ExitConfirmSheet';
import { MoreScreen } from './MoreScreen';
import { type MoreGroup, viewOfRow } from './moreGroups';
import { PhoneHeader, type PhoneMainHeader } from './PhoneHeader';
import { type PhoneTab, PhoneTabBar } from './PhoneTabBar';
import { PhoneThemeRoot } from './PhoneThemeRoot';
import { fittingTabs } from './tabs';

export interface PhoneFrameProps {
  views: ShellViews;
  /** By the keys of their views; the tab that leads to all else is added. */
  tabs: readonly PhoneTab[];
  moreGroups: readonly MoreGroup[];
  /** What only the till knows: shift and member. */
  header?: Partial<PhoneMainHeader>;
  /** Something floats above the tab bar on the selling view: toasts stand above it. */
  footBar?: boolean;
  /** Stands above the views that have a tab, as long as there is something to say. */
  notice?: ReactNode;
  /** Who works here, above all that the list leads to. */
  profile?: ReactNode;
}

/** Header, the current view and the tab bar. */
export const PhoneFrame = (props: PhoneFrameProps) => (
  <PhoneThemeRoot>
    <Frame {...props} />
  </PhoneThemeRoot>
);

/**
 * `header` is spread over the frame's own values, so the caller can replace them. The member's
 * name and button are blanked after that, which keeps them off all views but 'kasir', whatever the
 * caller passes.
 */
function Frame({ views, header, profile, ...props }: PhoneFrameProps) {
  const t = useT();
  const pt = usePhoneTheme();
  const insets = useSafeAreaInsets();
  // Held sideways, the notice moves from its own row into the main header.
  const isLow = useIsSideways();
  // While cramped, both headers and the tab bar go, which leaves their height to the view.
  const isCramped = useIsCramped();
  const isOffline = useOnlineStatus() === 'offline';
  useConnectivity();
  const outletName = useOutletName();
  const unread = useUnreadCount();
  const { pending, quarantined, unsure } = useOutboxCounts();
  const asked = useCurrentView();

  // By view id. A tab that brings a badge of its own keeps it, as it is spread over this count.
  const waiting = useViewCounts(views, 'waiting');
  // What fittingTabs leaves out counts as having no tab from here on, so its row turns up in the
  // list. The first tab left is also where the frame falls back to.
  const tabs = fittingTabs(props.tabs.filter(({ id }) => hasEntry(views, id)));
  const hasTab = (view: string) => tabs.some(({ id }) => id === view);
  const hasRow = (view: string) => hasEntry(views, view) && !hasTab(view);
  const groups = props.moreGroups
    .map((group) => ({ ...group, items: group.items.filter(({ id }) => hasRow(viewOfRow(id))) }))
    .filter(({ items }) => items.length > 0);
  // An unknown view falls back to the first tab, and to the list if there are no tabs.
  const current = views[asked] ? asked : asked === MORE ? MORE : (tabs[0]?.id ?? MORE);
  const isTab = current === MORE || hasTab(current);
  // Also of those that only other views lead to.
  const row = props.moreGroups.flatMap(({ items }) => items).find(({ id }) => viewOfRow(id) === current);
  // Includes the quarantined ones, which the header also gets apart as `refused`.
  const queued = pending + quarantined + unsure;
  const subPage = useSubPage();
  // A sub page that belongs to another view must not lend this one its title or back step.
  const inner = subPage?.view === current ? subPage : null;
  // One step at a time: out of the sub page first, then out of a view without a tab. On a tab
  // without a sub page it is undefined. The sub header may rely on it, since it is drawn for views
  // without a tab, where leaveView is the least there is.
  const leave = inner?.onBack ?? (isTab ? undefined : leaveView);
  // True when the frame may draw the sub header: there is no sub page, or it gives a title. A sub
  // page without a title turns it off.
  const hasNoHead = !inner || inner.title !== undefined;

  // Takes the same `leave` as the header's arrow, so the system's button and the arrow do the
  // same. What it returns opens and closes the exit question.
  const exiting = useBackButton(current, tabs[0]?.id ?? MORE, leave);

  return (
    <View style={[styles.frame, { backgroundColor: pt.surface, paddingTop: insets.top }]}>
      {!isCramped && isTab && (
        <PhoneHeader
          outletCode=""
          outletName={outletName}
          unread={unread}
          onBell={openNotificationTray}
          queued={queued}
          offline={isOffline ? t(serverDown() ? 'sync.pill.serverDown' : 'sync.pill.offline') : undefined}
          refused={quarantined}
          onOpenQueue={views.sinkron && (() => openView('sinkron'))}
          notice={isLow && props.notice}
          {...header}
          {...(current !== 'kasir' && { onMember: undefined, memberName: undefined })}
        />
      )}
      {!isCramped && !isTab && hasNoHead && (
        <PhoneHeader mode="sub" title={inner?.title ?? row?.label ?? ''} onBack={leave!} />
      )}
      {!isLow && <NoticeRoom isHere={isTab && !isCramped}>{props.notice}</NoticeRoom>}
      <View role="main" style={styles.stage}>
        <KeyboardFrame>
          {current === MORE && (
            <MoreScreen groups={groups} badges={{ ...waiting, antrean: queued }} onOpen={openRow}>
              {profile}
            </MoreScreen>
          )}
          <ViewStage views={views} current={current} />
        </KeyboardFrame>
      </View>
      {!isCramped && (
        <PhoneTabBar
          tabs={[
            ...tabs.map((tab) => ({ badge: waiting[tab.id], ...tab })),
            { id: MORE, label: t('phone.tab.more'), icon: 'lainnya' },
          ]}
          active={isTab ? current : MORE}
          onTab={openView}
        />
      )}
      <NotificationTray />
      <ExitConfirmSheet {...exiting} />
    </View>
  );
}

function openRow(id: string) {
  // Its list, not the panel that was open last.
  if (id === 'pengaturan') chooseSettingsPanel('');
  // The ids of rows and views can differ, so the id is translated before the view opens.
  openView(viewOfRow(id));
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  stage: { flex: 1, minHeight: 0 },
});
