import { isWithinReach } from '@meradin/domain/outlet/serviceFeatures';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { isInHand, isTyped, useBookingDraft } from '../../booking/newBooking/bookingDraft';
import { type Paper, useSchedule } from '../../booking/schedule/scheduleStore';
import { requestedClass } from '../../classes/classState';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { useStore } from '../../platform/createStore';
import { useRights } from '../../session/permissions/useCan';
import { type ScheduleTab, scheduleTabs } from './scheduleTabs';

/** The day of an outlet that people come to by appointment, for a class, or both. */
export function ScheduleView({ tabs = scheduleTabs }: { tabs?: readonly ScheduleTab[] }) {
  const t = useT();
  const outlet = useTillOutlet();
  const can = useRights();
  const [chosen, choose] = useState<ScheduleTab['key'] | null>(null);
  const shown = tabs.filter(({ module, needs }) => isWithinReach(outlet, module) && can(needs));
  // A request from the outlet's page begins a booking from any screen, and once more with each press.
  const begun = useBegunBooking();
  const [seen, see] = useState<Paper | null>(null);
  if (begun !== seen) {
    see(begun);
    if (begun) choose('booking');
  }
  // Somebody was led to a class, which has the tab to itself.
  const isClassAsked = useStore(requestedClass, (asked) => asked !== null);
  if (isClassAsked && chosen !== 'kelas') choose('kelas');
  const current = shown.find(({ key }) => key === chosen) ?? shown.at(-1);
  return (
    <View style={styles.view}>
      {shown.length > 1 && (
        <SegmentedTabs
          segments={shown.map(({ key: id }) => ({ id, label: t(`kelas.tab.${id}`) }))}
          value={current?.key ?? null}
          onChange={choose}
        />
      )}
      {/* Both stay: the day that was looked at, and how far it was scrolled. */}
      {shown.map(({ key, component: Tab }) => (
        <View key={key} style={[styles.tab, key !== current?.key && styles.hidden]}>
          <Tab />
        </View>
      ))}
    </View>
  );
}

/** The paper on which somebody is booking. What was left there a while ago waits on its tab. */
function useBegunBooking(): Paper | null {
  const draft = useBookingDraft();
  const { paper } = useSchedule();
  return draft && isTyped(draft) && isInHand(draft) && paper.kind === 'new' ? paper : null;
}

const styles = StyleSheet.create({
  view: { flex: 1, minHeight: 0, gap: 12 },
  tab: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
});
