import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOutlets, useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { createStore, useStore } from '../../platform/createStore';
import { useOutletsToRun } from '../../session/useOwnOutlets';
import { useHasLongBar } from '../../shell/tablet/InTopBar';

/** The one that somebody looks at. Later they find their own again, or all. */
const chosen = createStore<string | undefined>(undefined, 'choice');
/** Whoever runs several and sees them together means it each time that they look. */
const wantsAll = createStore(false, 'form');

/** Chosen elsewhere than among the outlets, such as by what one of them has to say. */
export const showOutlet = (id: string): void => chosen.set(id);

/** Whose figures are shown; undefined for all outlets together. */
export function useReportOutlet(): string | undefined {
  const own = useTillPairing()?.outletId;
  const outlets = useOutletsToRun();
  const id = useStore(chosen);
  const isAll = useStore(wantsAll);
  const one = outlets.find((outlet) => outlet.id === id)?.id;
  // All of them together, as long as there are several to choose from.
  return one ?? (isAll && outlets.length > 1 ? undefined : own);
}

/** For files, which lie beside those of other outlets later; undefined for a business with a single one. */
export function useReportOutletName(): string | undefined {
  const t = useT();
  const outlets = useOutlets();
  const allKey = useAllKey();
  const shown = useReportOutlet();
  if (outlets.length < 2) return undefined;
  return outlets.find(({ id }) => id === shown)?.name ?? t(allKey);
}

/** What they are called together: whoever works at two of three sees the sum of these two. */
export const useAllKey = () =>
  useOutletsToRun().length < useOutlets().length ? 'reports.outlet.mine' : 'reports.outlet.all';

export const useHasOutletChoice = (): boolean => useOutletsToRun().length > 1;

/** Nothing for a business with a single outlet. `isOfOne` for what is told of one outlet, never of all together. */
export function OutletChoice({ isOfOne = false }: { isOfOne?: boolean | undefined }) {
  const t = useT();
  const outlets = useOutletsToRun();
  const allKey = useAllKey();
  const own = useTillPairing()?.outletId;
  const shown = useReportOutlet() ?? (isOfOne ? own : undefined);
  const [isOpen, setOpen] = useState(false);
  const isInBar = useHasLongBar();
  const all = useOutlets();
  if (outlets.length < 2) {
    // Whoever works at one of several must not take its figures for those of the business.
    const name = all.length > 1 && all.find(({ id }) => id === shown)?.name;
    return name ? <SubText style={styles.only}>{name}</SubText> : null;
  }
  const choose = (id?: string) => {
    chosen.set(id);
    wantsAll.set(id === undefined);
    setOpen(false);
  };
  return (
    <>
      <GhostButton icon={isInBar ? undefined : I.Store} onPress={() => setOpen(true)}>
        {outlets.find(({ id }) => id === shown)?.name ?? t(allKey)}
      </GhostButton>
      <ModalSheet open={isOpen} onClose={() => setOpen(false)} title={t('reports.outlet.title')} width={420}>
        <View style={styles.list}>
          {!isOfOne && <SelectChip label={t(allKey)} selected={!shown} onPress={() => choose()} />}
          {outlets.map(({ id, name }) => (
            <SelectChip key={id} label={name} selected={id === shown} onPress={() => choose(id)} />
          ))}
        </View>
      </ModalSheet>
    </>
  );
}

const styles = StyleSheet.create({
  list: { gap: 8 },
  only: { paddingHorizontal: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
