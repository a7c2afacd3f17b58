/*
 * Lists the reports by group and filters them with one search box. The query becomes a set of
 * found ids, which the cards and the Enter key share. A phone gets one FoldingGroup below the
 * other; wider screens get HubCards in columns, laid out from the measured width and so only after
 * the first layout.
 */
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Tray } from '../../kit/Tray';
import { SubText } from '../../kit/text/Text';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';
import type { ReportId } from '../load/reportIds';
import { FoldingGroup } from './FoldingGroup';
import { HubCard } from './HubCard';
import { groupReports, type HubReport, hubColumns, layInColumns } from './hubColumns';

/** All reports, each by its name and the question that it answers. */
export function ReportHub({
  reports,
  onOpen,
}: {
  reports: readonly HubReport[];
  onOpen: (id: ReportId) => void;
}) {
  const t = useT();
  const isPhone = useIsPhone();
  // Only for the look of the search box; a phone keeps the one for the page whatever the bar is
  // like.
  const isInBar = useHasLongBar() && !isPhone;
  const [query, setQuery] = useState('');
  // Zero until the scroll view has been laid out; the columns wait for that, as their count
  // depends on it.
  const [width, setWidth] = useState(0);
  const found = useMemo(() => {
    // Splitting a blank query or one with outer spaces leaves empty strings. Without them a blank
    // query has no words, and every report is found.
    const words = query.toLowerCase().split(/\s+/).filter(Boolean);
    // The three texts are searched as one, so each word may match in a different one, and typing a
    // group's name finds all of its reports.
    const isFound = ({ id, group }: HubReport) => {
      const texts = [`reports.item.${id}`, `reports.ask.${id}`, `reports.group.${group}`];
      const text = texts.map((key) => t(key)).join(' ');
      return words.every((word) => text.toLowerCase().includes(word));
    };
    return new Set(reports.filter(isFound).map(({ id }) => id));
  }, [reports, query, t]);
  // Goes by the order of the reports prop. As a blank query finds them all, the trim check keeps
  // Enter from opening the first.
  const openFirst = () => {
    const first = reports.find(({ id }) => found.has(id));
    if (first && query.trim()) onOpen(first.id);
  };
  // Made from all reports and not from those found, so that typing moves no card to another
  // column.
  const groups = groupReports(reports);
  return (
    <Tray>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        contentContainerStyle={[styles.page, isPhone && styles.narrow]}
      >
        <InTopBar isLong>
          <View style={[styles.search, isInBar ? styles.inBar : styles.inPage]}>
            <SearchBox
              value={query}
              onChange={setQuery}
              onSubmit={openFirst}
              label={t('reports.hub.search')}
              onPaper={isInBar}
            />
          </View>
        </InTopBar>
        {found.size === 0 && (
          <SubText aria-live="polite" style={styles.none}>
            {t('reports.hub.none')}
          </SubText>
        )}
        {isPhone
          ? groups.map((group) => (
              <FoldingGroup
                key={group.id}
                group={group}
                found={query.trim() ? found : undefined}
                onOpen={onOpen}
              />
            ))
          : width > 0 && (
              <View style={styles.columns}>
                {layInColumns(groups, hubColumns(width)).map((column) => (
                  <View key={column[0]?.id} style={styles.column}>
                    {column.map((group) => (
                      <HubCard key={group.id} group={group} found={found} onOpen={onOpen} />
                    ))}
                  </View>
                ))}
              </View>
            )}
      </ScrollView>
    </Tray>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16, paddingTop: 12 },
  narrow: { gap: 8 },
  search: { flexDirection: 'row' },
  inBar: { maxWidth: 400 },
  inPage: { marginBottom: 8 },
  none: { paddingBottom: 12, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  columns: { flexDirection: 'row', gap: 16 },
  column: { flex: 1, minWidth: 0, gap: 12 },
});
