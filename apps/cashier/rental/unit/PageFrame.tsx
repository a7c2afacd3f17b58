import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import { Note } from '../../kit/settings/Note';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { closeUnitPage, openUnitPage, type UnitPage } from './unitPage';

interface PageHeadProps {
  code: string;
  tableId: string;
  title: string;
  /** Whence it was opened; without it, the bill. */
  from?: UnitPage;
  right?: ReactNode;
}

/** What a page does, and the way back. */
export function PageHead({ code, tableId, title, from, right }: PageHeadProps) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.head}>
      <Press
        testID="unit-back"
        label={t('rental.do.back', { code })}
        onPress={() => (from ? openUnitPage(tableId, from) : closeUnitPage())}
        style={styles.back}
      >
        <I.ChevronL size={20} color={theme.textSub} />
        <Text role="heading" aria-level={3} numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      </Press>
      {right}
    </View>
  );
}

/**
 * A page in the place of the unit's bill: an arrow back, what can be chosen, and the button that does it. What went wrong
 * stands beside that, however long the page is.
 */
export function PageFrame({
  error,
  footer,
  children,
  ...head
}: PageHeadProps & { error?: string; footer?: ReactNode; children: ReactNode }) {
  return (
    <View style={styles.page}>
      <PageHead {...head} />
      <PadScrollView style={styles.grow} contentContainerStyle={styles.body}>
        {children}
      </PadScrollView>
      {error ? <Note tone="danger">{error}</Note> : null}
      {footer}
    </View>
  );
}

/** Names a group of choices. */
export function PartLabel({ children }: { children: string }) {
  return <SubText style={styles.part}>{children}</SubText>;
}

const styles = StyleSheet.create({
  part: { marginTop: 4, marginBottom: -4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  page: { flexGrow: 1, flexShrink: 1, minHeight: 0, gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  back: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44, paddingRight: 8, flexShrink: 1 },
  title: { flexShrink: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  grow: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  body: { gap: 12, paddingBottom: 8 },
});
