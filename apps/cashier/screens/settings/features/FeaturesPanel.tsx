/*
 * Lists the features of an outlet in two groups: those that are on share one card, and the others
 * stand below as cards of their own. `FeaturesPanel` finds the outlet and puts the list behind a
 * capability, and `OutletFeatures` sorts it and draws the rows. A flick goes to
 * `useFeatureSwitch`, which gives back the question to draw and the feature held up by old tills,
 * whose card then gets those tills beneath it.
 */
import { moduleState } from '@meradin/domain/outlet/moduleState';
import { OUTLET_MODULES } from '@meradin/wire/outlet/outletModules';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { typeSetupOf, useTypeSetups } from '../../../api/outlet/typeSetups';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { SectionLabel } from '../../../kit/settings/SectionLabel';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { ServerSettings } from '../../../session/permissions/ServerSettings';
import { useRights } from '../../../session/permissions/useCan';
import { PairedTills } from '../tills/PairedTills';
import { CourseLicence } from './CourseLicence';
import { FeatureRow } from './FeatureRow';
import { type Feature, features, isOffered } from './features';
import { useFeatureSwitch } from './useFeatureSwitch';

export function FeaturesPanel() {
  const outlet = useOutletAsSet();
  // The key starts the list afresh for another outlet, so a question or a held-up feature is not
  // carried over.
  return outlet ? (
    <ServerSettings needs="settings.outlet.manage">
      <OutletFeatures key={outlet.id} outlet={outlet} />
    </ServerSettings>
  ) : null;
}

/** Two cards beside each other from here on. */
const TWO_COLUMNS = 640;

/** What the outlet does beside selling, and what else it could do. */
function OutletFeatures({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const can = useRights();
  // Stays 0 until the first layout is measured, so the cards start in one column.
  const [width, setWidth] = useState(0);
  const { toggle, question, heldUp } = useFeatureSwitch(outlet);
  useTypeSetups();
  // Without a setup for the business type nothing suits, and the cards keep the order of
  // `features`.
  const suits = (feature: Feature) =>
    typeSetupOf(outlet.business_type)?.modules.includes(feature.module) ?? false;
  const isOn = ({ module }: Feature) => moduleState(outlet, module) === 'on';
  // What is on stays listed even where it is not offered, so that it can still be switched off.
  const offered = features.filter((feature) => isOn(feature) || isOffered(feature, outlet));
  const on = offered.filter(isOn);
  const off = offered.filter((feature) => !isOn(feature));
  // `filter` keeps the order within each half: with a, b, c and d off, of which b and d suit, the
  // cards run b, d, a, c.
  const sorted = [...off.filter(suits), ...off.filter((feature) => !suits(feature))];

  // Each module names its own capability, so one row may be locked while the next is not.
  const rowOf = (feature: Feature, last: boolean) => (
    <FeatureRow
      key={feature.module}
      feature={feature}
      outlet={outlet}
      isOn={isOn(feature)}
      canSwitch={can(OUTLET_MODULES[feature.module].capability)}
      last={last}
      onToggle={() => toggle(feature)}
    />
  );
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <CourseLicence outlet={outlet} />
      {on.length > 0 && (
        <>
          <SectionLabel first>{t('fitur.onAtTpl', { outlet: outlet.name })}</SectionLabel>
          <SettingsCard>{on.map((feature, at) => rowOf(feature, at === on.length - 1))}</SettingsCard>
        </>
      )}
      {sorted.length > 0 && (
        <>
          <SectionLabel first={on.length === 0}>{t('fitur.more')}</SectionLabel>
          <View style={styles.cards}>
            {sorted.map((feature) => (
              <View
                key={feature.module}
                style={{
                  flexBasis: width >= TWO_COLUMNS && heldUp?.feature !== feature ? '48%' : '100%',
                  flexGrow: 1,
                  gap: 8,
                }}
              >
                <SettingsCard fills>{rowOf(feature, true)}</SettingsCard>
                {heldUp?.feature === feature && <PairedTills outdated={heldUp.tills} />}
              </View>
            ))}
            {/* Keeps the last card of an odd number as wide as the others. */}
            {width >= TWO_COLUMNS && sorted.length % 2 === 1 && <View style={styles.gap} />}
          </View>
        </>
      )}
      {question}
    </View>
  );
}
/**
 * Two cards of 48% leave 4% for the gap of 8: at a width of 640 they take 614.4, with the gap
 * 622.4, and `flexGrow` fills up the rest.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  gap: { flexBasis: '48%', flexGrow: 1 },
});
