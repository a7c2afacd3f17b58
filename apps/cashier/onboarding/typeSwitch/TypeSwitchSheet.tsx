import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { businessGroupVertical, outletGroup, ownBusinessType } from '@meradin/domain/outlet/businessType';
import { businessTypeLabelKey } from '@meradin/domain/outlet/businessTypeNames';
import type { VerticalChangeCheck } from '@meradin/wire/onboarding/verticalChange';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { changeVertical, fetchVerticalChange } from '../../api/onboarding/verticalChange';
import { putOutletModule } from '../../api/outlet/outlets';
import { reloadCatalog } from '../../catalog/catalogStore';
import type { MadeToOrder } from '../../catalog/starterMenu/madeToOrder';
import { seedTypePack } from '../../catalog/starterMenu/seedTypePack';
import { itemWritten } from '../../catalog/visibilitySignal';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useAttempt } from '../../kit/load/useAttempt';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { TypePick } from '../../session/signin/setup/setupSlots';
import { TypePicker } from '../../session/signin/setup/TypePicker';
import { openView } from '../../shell/currentView';
import { openSupport } from '../../shell/makerPages';
import { closeSetup } from '../../shell/onboardingMarks';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { chooseType } from '../chooseType';
import { blockerText } from './blockerText';
import { noteVerticalSwitched } from './nextSteps';
import { blockersFor, canKeepGoods, type SwitchPath, sameVertical, switchPaths } from './switchRules';
import { ServiceUpgradeSheet } from './upgrade/ServiceUpgradeSheet';

/** Makes the outlet another type of business, or says what stands in the way and what can be done instead. */
export function TypeSwitchSheet(props: {
  outlet: Outlet;
  /** The setup asks next what is sold. */
  inSetup?: boolean;
  /** It shall take orders for another day, which only a shop can. */
  toOrder?: MadeToOrder;
  onClose: () => void;
}) {
  const { outlet, toOrder, onClose } = props;
  const t = useT();
  const locale = useLocale();
  const theme = useThemeOnly();
  const toast = useToast();
  const margin = useIsPhone() ? 16 : 24;
  const current = outletGroup(outlet);
  const [pick, setPick] = useState<TypePick>(
    toOrder
      ? { group: 'retail', type: ownBusinessType('retail', t(businessTypeLabelKey(toOrder))) }
      : { group: current, type: outlet.business_type ?? '' },
  );
  const [check, setCheck] = useState<VerticalChangeCheck | null>(null);
  const { busy, problem, setError, attempt } = useAttempt();
  const [upgrades, setUpgrades] = useState(false);
  const [tries, setTries] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a refusal may tell of something new
  useEffect(() => {
    fetchVerticalChange(outlet.id).then(setCheck, setError);
  }, [outlet.id, tries, setError]);

  const isNear = sameVertical(current, pick.group);
  const blockers = check ? blockersFor(check, current, pick.group) : [];
  const paths = switchPaths(current, pick.group, blockers);
  const target = businessGroupVertical(pick.group);
  const archived = check?.archive_item_count_by_target[target] ?? 0;
  const shopGoods =
    !isNear && target === 'fnb' && blockers.length === 0 ? (check?.shop_categories ?? []) : [];
  const [notSold, setNotSold] = useState<readonly (string | null)[]>([]);
  const change = async () => {
    const isDone = await attempt(async () => {
      const business_type = pick.type;
      if (isNear) await chooseType(outlet, business_type);
      else {
        const expected_vertical = outlet.vertical;
        const not_sold = shopGoods.flatMap(({ id }) => (notSold.includes(id) ? [id] : []));
        const change = { vertical: target, business_type, expected_vertical, not_sold };
        const changed = await changeVertical(outlet.id, change);
        noteVerticalSwitched(outlet.id, pick.group);
        itemWritten();
        await reloadCatalog();
        // The change itself is done, whatever becomes of its list.
        if (target === 'service' && !props.inSetup) {
          await seedTypePack(changed.outlet).catch(() => toast.show(t('upg.addFailed'), { tone: 'warn' }));
        }
      }
      if (toOrder && target === 'retail') await putOutletModule(outlet.id, 'pre_order', true);
      toast.show(t('typeSwitch.done'), { tone: 'success' });
      onClose();
    });
    if (!isDone) setTries((count) => count + 1);
  };
  const go = (path: SwitchPath) => {
    if (path === 'upgrade') return setUpgrades(true);
    onClose();
    // What it leads to lies behind the setup.
    closeSetup();
    if (path === 'items') openView('menu');
    else if (path === 'newOutlet') requestSettingsPanel('outlet');
    else if (path === 'practice') openView('transaksi');
    else openSupport?.();
  };
  // An own word fits every kind.
  const isSame = pick.type === (outlet.business_type ?? '') && pick.group === current;
  if (upgrades) return <ServiceUpgradeSheet outlet={outlet} type={pick.type} onClose={onClose} />;
  return (
    <LargeSheet label={t('typeSwitch.title')} onClose={busy ? undefined : onClose}>
      <SheetHeader
        title={t('typeSwitch.title')}
        subtitle={t('typeSwitch.hint')}
        margin={margin}
        onClose={onClose}
      />
      <KeyboardScrollView contentContainerStyle={{ paddingHorizontal: margin, paddingBottom: 24 }}>
        <TypePicker pick={pick} onPick={setPick} />
      </KeyboardScrollView>
      <View style={[styles.foot, { borderColor: theme.rowRule, paddingHorizontal: margin }]}>
        {blockers.map((blocker) => (
          <Note key={blocker.code} tone="gold">
            {blocker.code === 'has_transactions' && paths.includes('upgrade')
              ? t('typeSwitch.soldTpl', { count: blocker.count })
              : blockerText(blocker, t)}
          </Note>
        ))}
        {!isNear && blockers.length === 0 && check && (
          <SubText style={styles.facts}>
            {[
              archived > 0 && t('typeSwitch.archiveTpl', { count: archived }),
              target === 'fnb' ? t('typeSwitch.taxOn') : outlet.vertical === 'fnb' && t('typeSwitch.taxOff'),
              target !== 'fnb' && outlet.vertical === 'fnb' && t('typeSwitch.noTables'),
              check.silent_tills > 0 && t('typeSwitch.silentTpl', { count: check.silent_tills }),
            ]
              .filter(Boolean)
              .join(' ')}
          </SubText>
        )}
        {shopGoods.length > 0 && (
          <>
            <Text style={styles.question}>{t('typeSwitch.shopGoods')}</Text>
            <ChipRow>
              {shopGoods.map(({ id, name_localized: names }) => (
                <SelectChip
                  key={id}
                  label={names ? pickLocalized(names, locale, '') : t('catalogItemEditor.category.none')}
                  selected={!notSold.includes(id)}
                  disabled={busy}
                  onPress={() =>
                    setNotSold(
                      notSold.includes(id) ? notSold.filter((each) => each !== id) : [...notSold, id],
                    )
                  }
                />
              ))}
            </ChipRow>
          </>
        )}
        {paths.includes('newBiz') && <SubText style={styles.facts}>{t('typeSwitch.newBizHint')}</SubText>}
        {problem && <Note tone="danger">{problem}</Note>}
        {canKeepGoods(current, pick.group, { blockers, archived }) && (
          <GhostButton disabled={!pick.type || busy} onPress={() => go('upgrade')}>
            {t('typeSwitch.keepGoods')}
          </GhostButton>
        )}
        {blockers.length > 0 ? (
          <View style={styles.paths}>
            {paths
              .filter((path) => path !== 'newBiz' || openSupport)
              .map((path) => (
                <GhostButton key={path} disabled={path === 'upgrade' && !pick.type} onPress={() => go(path)}>
                  {t(`typeSwitch.path.${path}`)}
                </GhostButton>
              ))}
          </View>
        ) : (
          <PrimaryCta
            label={t('typeSwitch.submit')}
            disabled={!pick.type || isSame || (!isNear && !check)}
            busy={busy}
            onPress={() => void change()}
          />
        )}
      </View>
    </LargeSheet>
  );
}

const styles = StyleSheet.create({
  foot: { borderTopWidth: 1, paddingVertical: 16, gap: 8 },
  question: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  facts: { fontSize: 14, lineHeight: 20 },
  paths: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
