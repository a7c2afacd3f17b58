/*
 * Scrolls through the update row, whatever the caller puts above the groups, the groups themselves
 * and the app's version. It decides nothing about the rows: groups, counts and the handler go on
 * to RowGroups as they came.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { APP_VERSION } from '../update/appVersion';
import { PhoneUpdateMoreRow } from '../update/PhoneUpdateMoreRow';
import type { MoreGroup } from './moreGroups';
import { RowGroups } from './RowGroups';

/** Leads to all that has no tab of its own. */
export function MoreScreen(props: {
  /**
   * PhoneFrame has already taken out rows whose view is missing or has a tab, and the groups this
   * emptied.
   */
  groups: readonly MoreGroup[];
  badges?: Partial<Record<string, number>>;
  /**
   * Gets the id of a row, which PhoneFrame still turns into a view.
   */
  onOpen: (id: string) => void;
  /** Stands above the groups. */
  children?: ReactNode;
}) {
  const pt = usePhoneTheme();
  return (
    <ScrollView style={[styles.tray, { backgroundColor: pt.bg }]} contentContainerStyle={styles.page}>
      <PhoneUpdateMoreRow style={[styles.card, { backgroundColor: pt.surface, boxShadow: pt.liftShadow }]} />
      {props.children}
      <RowGroups groups={props.groups} badges={props.badges} onOpen={props.onOpen} />
      <Text style={[styles.version, { color: pt.ink40 }]}>v{APP_VERSION}</Text>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  tray: { borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  page: { padding: 16, paddingBottom: 24, gap: 20 },
  card: { borderRadius: 18 },
  version: { fontSize: 12.5, lineHeight: 16, textAlign: 'center' },
});
