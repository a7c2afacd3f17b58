/*
 * Turns the area tabs into a sideways scrolling control and hands the picked key to onPick. An
 * area without a label gets a translated word. The tab for all areas has no note; another one with
 * 3 free tables tells that number, and with 0 that it is full.
 */
import { ScrollView } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { ALL_AREAS } from '../areas/areaKeys';
import type { AreaTab } from '../areas/boardAreas';

/** Leads to one area of the outlet. Many areas scroll. */
export function AreaTabRow(props: {
  tabs: readonly AreaTab[];
  active: string;
  onPick: (area: string) => void;
}) {
  const t = useT();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={{ flexGrow: 0 }}>
      <SegmentedTabs
        segments={props.tabs.map(({ key, label, free }) => ({
          id: key,
          label: label || t(key === ALL_AREAS ? 'tables.area.all' : 'tables.area.lain'),
          note:
            key === ALL_AREAS
              ? undefined
              : free > 0
                ? t('tables.freeTpl', { n: free })
                : t('tables.areaFull'),
        }))}
        value={props.active}
        onChange={props.onPick}
      />
    </ScrollView>
  );
}
