import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { NothingYet } from '../../kit/notice/NothingYet';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText } from '../../kit/text/Text';
import { LookElsewhere } from './LookElsewhere';
import { ALL } from './txFilters';
import type { Sales } from './useSales';

/** What stands where the rows would be, with the next place to look in. */
export function NoSales({ sales, errorText }: { sales: Sales; errorText?: string }) {
  const t = useT();
  const isShop = useTillOutlet()?.vertical === 'retail';
  const { state, period, filter } = sales;
  const { state: olderState } = sales.older;
  const isComing = state.kind === 'data' && ((state.updating && sales.truncated) || olderState === 'looking');
  if (state.kind !== 'data' || isComing) {
    return (
      <LoadFrame
        testID="sales"
        state={isComing ? { kind: 'loading' } : state}
        errorText={errorText}
        skeleton={<SkeletonRows rows={8} height={64} />}
        onRetry={sales.load}
        style={styles.frame}
      />
    );
  }
  const isSearched = sales.query.trim() !== '';
  const wider = period === '7d' ? (isShop ? '30d' : null) : period === '30d' ? null : '7d';
  return (
    <NothingYet
      icon={I.Receipt}
      title={t(isSearched || filter !== ALL ? 'tx.empty.search' : 'tx.empty.title')}
    >
      {isSearched && filter !== ALL ? (
        <GhostButton onPress={() => sales.setFilter(ALL.id)}>{t('tx.empty.allKinds')}</GhostButton>
      ) : (
        wider && (
          <GhostButton icon={I.Calendar} onPress={() => sales.setPeriod(wider)}>
            {t(wider === '30d' ? 'tx.empty.month' : 'tx.empty.week')}
          </GhostButton>
        )
      )}
      <LookElsewhere sales={sales} />
      {!wider && isSearched && (
        <MutedText style={styles.hint}>
          {t(olderState === 'failed' ? 'tx.empty.offline' : 'tx.empty.hint')}
        </MutedText>
      )}
    </NothingYet>
  );
}

const styles = StyleSheet.create({
  frame: { marginTop: 12 },
  hint: { fontSize: 15, lineHeight: 21, textAlign: 'center', maxWidth: 400 },
});
