import { moduleState } from '@meradin/domain/outlet/moduleState';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffectEvent, useState } from 'react';
import { apiErrorCode } from '../../../api/http/errors';
import { translateApiError } from '../../../api/http/translateApiError';
import { putOutletModule } from '../../../api/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { useOneAtATime } from '../../../kit/load/oneAtATime';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useToast } from '../../../kit/toast/useToast';
import { useTakeAway } from '../../../shell/useTakeAway';
import type { Feature } from './features';

/** So long somebody can take back what they have just switched. */
const UNDO_MS = 8_000;

/** The tills that are too old for a feature; null when it was refused for another reason. */
const outdatedTills = (error: unknown): string[] | null =>
  apiErrorCode(error) === 'preorder_tills_outdated'
    ? (error as { body: { devices: { device_id: string }[] } }).body.devices.map(({ device_id }) => device_id)
    : null;

/**
 * Switches features of an outlet. `question` is about one with open business, about which somebody has to decide first,
 * and `heldUp` one that has to wait for old tills.
 */
export function useFeatureSwitch(outlet: Outlet) {
  const t = useT();
  const toast = useToast();
  const { takeAway, sheet } = useTakeAway();
  const [heldUp, setHeldUp] = useState<{ feature: Feature; tills: string[] } | null>(null);
  const fail = (error: unknown) => toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });

  async function set(feature: Feature, on: boolean, isUndo = false) {
    const name = t(`fitur.mod.${feature.module}.title`);
    try {
      await trackSave(putOutletModule(outlet.id, feature.module, on));
    } catch (error) {
      const tills = outdatedTills(error);
      return tills ? setHeldUp({ feature, tills }) : fail(error);
    }
    setHeldUp(null);
    if (isUndo) return;
    toast.show(t(on ? 'fitur.onTpl' : 'fitur.offTpl', { name }), {
      tone: 'success',
      ms: UNDO_MS,
      action: { label: t('fitur.undo'), onPress: () => void change(feature, !on, true) },
    });
  }

  /** Asks first where customers have something there. */
  const change = useEffectEvent(async (feature: Feature, on: boolean, isUndo = false) => {
    const { module, asks } = feature;
    if (on || !asks) return set(feature, on, isUndo);
    takeAway({
      needed: 'module',
      key: module,
      outletId: outlet.id,
      words: {
        title: t('fitur.off.titleTpl', { name: t(`fitur.mod.${module}.title`) }),
        subtitle: outlet.name,
        counted: t(asks),
        body: t(module === 'kartu_stempel' ? 'fitur.off.stampsKept' : 'fitur.off.goesOn'),
        yes: t('fitur.off.confirm'),
        no: t('fitur.off.keep'),
      },
      go: () => set(feature, false, isUndo),
    });
  });
  const toggle = useOneAtATime((feature: Feature) =>
    change(feature, moduleState(outlet, feature.module) !== 'on'),
  );

  return {
    heldUp,
    toggle: (feature: Feature) => void toggle(feature),
    question: sheet,
  };
}
