/*
 * Puts a back button, the report's translated name and the `ViewFilters` slot side by side. It
 * returns a fragment, so the parent has to lay the three out in a row.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { leaveView } from '../../shell/currentView';
import { ViewFilters } from '../../shell/tablet/InTopBar';
import type { ReportId } from '../load/reportIds';

/** The top bar of the tablet: the way back, the report's name, and what it is about. */
export function ReportBar({ id }: { id: ReportId }) {
  const t = useT();
  return (
    <>
      <Press label={t('common.back')} onPress={leaveView} style={styles.back}>
        <I.ArrowL />
      </Press>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {t(`reports.item.${id}`)}
      </Text>
      <ViewFilters />
    </>
  );
}

/**
 * The title doesn't shrink for its neighbours; beyond a width of 260 it is cut to one line
 * instead.
 */
const styles = StyleSheet.create({
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { flexShrink: 0, maxWidth: 260, fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
