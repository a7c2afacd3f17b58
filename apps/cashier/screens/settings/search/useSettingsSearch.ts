import { useDeferredValue, useMemo } from 'react';
import { shopKey } from '../../../i18n/shopKey';
import { createStore, useStore } from '../../../platform/createStore';
import { type Feature, offeredFeatures } from '../features/features';
import { useHoldsPapers } from '../outlet/useHoldsPapers';
import type { SettingsPanel } from '../settingsPanels';
import { searchSettings } from './searchSettings';
import { settingsIndex } from './settingsIndex';
import { type SettingFacts, useSettingFacts } from './useSettingFacts';

/** Typed into the search; it stays for the next result when one was opened. */
export const settingsQuery = createStore('');

export interface FoundSetting {
  key: string;
  panel: string;
  panelLabel: string;
  label: string;
  words: string;
  /** Of the row that it leads to; missing for a whole panel. */
  rowKey?: string;
  value?: string;
}

/** What is found among the panels that this person has; null while nobody searches. */
export function useSettingsSearch(panels: readonly SettingsPanel[]): readonly FoundSetting[] | null {
  // The letters stand there at once; what they find may follow a moment later.
  const query = useDeferredValue(useStore(settingsQuery));
  const facts = useSettingFacts();
  const holdsPapers = useHoldsPapers();
  const isSearching = query.trim() !== '';
  const entries = useMemo(
    () => (isSearching && facts ? entriesOf(panels, facts, holdsPapers) : []),
    [isSearching, panels, facts, holdsPapers],
  );
  return useMemo(() => searchSettings(entries, query), [entries, query]);
}

function entriesOf(
  panels: readonly SettingsPanel[],
  facts: SettingFacts,
  holdsPapers: boolean,
): FoundSetting[] {
  const { t, outlet } = facts;
  const optional = (key: string) => {
    const text = t(key);
    return text === key ? '' : text;
  };
  const featureWords = ({ module }: Feature) =>
    `${t(`fitur.mod.${module}.title`)} ${t(shopKey(outlet.vertical, `fitur.mod.${module}.desc`))}`;
  return panels.flatMap(({ id, labelKey, subKey }): FoundSetting[] => {
    const panelLabel = t(shopKey(outlet.vertical, labelKey));
    // Whoever looks for something that isn't on yet finds where to switch it on.
    const names = id === 'features' ? offeredFeatures(outlet).map(featureWords) : [];
    const more = [optional(`settings.words.${id}`), ...names].join(' ');
    const rows = settingsIndex.filter(
      ({ panel, verticals, isOfOwner }) =>
        panel === id && (verticals?.includes(outlet.vertical) ?? true) && (!isOfOwner || holdsPapers),
    );
    return [
      { key: id, panel: id, panelLabel: '', label: panelLabel, words: `${t(subKey)} ${more}` },
      ...rows.map((row) => {
        const value = row.value?.(facts);
        return {
          key: `${id} ${row.labelKey}`,
          panel: id,
          panelLabel,
          label: t(row.labelKey),
          words: panelLabel,
          rowKey: row.rowKey?.(outlet) ?? row.labelKey,
          value: value === '' ? t('settings.value.empty') : value,
        };
      }),
    ];
  });
}
