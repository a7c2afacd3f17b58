import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { OutletsPart } from '../outlets/OutletsPart';
import { HoursSection } from './HoursSection';
import { PeriodsCard } from './PeriodsCard';

/** What decides when and where an item is sold, one line for each section. */
const sections: readonly ComponentType[] = [HoursSection, PeriodsCard, OutletsPart];

export const AvailabilityTab = () => (
  <View style={styles.sections}>
    {sections.map((Section, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the sections never change
      <Section key={at} />
    ))}
  </View>
);

const styles = StyleSheet.create({ sections: { gap: 32 } });
