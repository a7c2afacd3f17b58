/*
 * Draws one report group as a titled card with all of its rows, found or not. Being in found
 * decides only whether a row is faded, so a search takes no row away and a faded one can still be
 * pressed.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ReportId } from '../load/reportIds';
import { HubRow } from './HubRow';
import type { HubGroup } from './hubColumns';

/** A group on a tablet: nothing moves while somebody types, the others only fade. */
export function HubCard({
  group,
  found,
  onOpen,
}: {
  group: HubGroup;
  /**
   * Never left out, unlike on a phone: a blank query finds every report, so nothing is faded then.
   */
  found: ReadonlySet<ReportId>;
  onOpen: (id: ReportId) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const title = t(`reports.group.${group.id}`);
  return (
    <View role="group" aria-label={title}>
      <SubText role="heading" style={styles.title}>
        {title}
      </SubText>
      <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
        {group.reports.map(({ id }, at) => (
          <HubRow key={id} id={id} isFirst={at === 0} isFaded={!found.has(id)} onOpen={onOpen} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 6, marginLeft: 16, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  card: { borderRadius: 18 },
});
