/*
 * Runs a save of the drawn floor plan and, when it is contested, settles the areas one question at
 * a time. `save` ends in a toast, a message or the first question. `answer` takes that area off
 * the list, and after the last one it puts the work onto the other plan and saves again. That save
 * can be contested in turn, which starts the questions anew.
 */
import type { FloorPlan } from '@meradin/wire/tables/floorPlans';
import { useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { keepWork, onNewerPlan, planWorkOf, roomIn, roomOfWork } from './planWork';
import { isSavingPlan, savePlan } from './savePlan';
import type { PlanEditing } from './usePlanEditor';

/** Saves what was drawn, and asks where somebody else has drawn the same room. */
export function useSavePlan(outletId: string, editor: PlanEditing, onSaved: () => void) {
  const t = useT();
  const toast = useToast();
  const isSaving = useStore(isSavingPlan);
  const [failure, setFailure] = useState('');
  // Null while nothing is asked. `areas` holds the open questions, the current one first; `given`
  // collects the areas where the other plan was chosen.
  const [asked, ask] = useState<{
    areas: readonly string[];
    theirs: FloorPlan;
    given: readonly string[];
  } | null>(null);
  const { work, tablesByArea, standing, areas } = editor;

  // Takes the work as an argument because the save after the last answer sends `next`, which the
  // `work` of this render is not.
  const save = async (from: typeof work) => {
    setFailure('');
    const result = await savePlan(from, tablesByArea, standing);
    if (result.kind === 'saved') {
      toast.show(t('planEditor.saved'), { tone: 'success' });
      onSaved();
    } else if (result.kind === 'contested') {
      ask({ areas: result.areas, theirs: result.theirs, given: [] });
    } else if (result.kind === 'seats') {
      const why = translateApiError(result.error, t, 'planEditor.notSaved');
      setFailure(`${t('planEditor.seatsFailedTpl', { code: result.code })} ${why}`);
    } else {
      setFailure(translateApiError(result.error, t, 'planEditor.notSaved'));
    }
  };

  const [area] = asked?.areas ?? [];
  return {
    isSaving,
    failure,
    save: () => void save(work),
    stay: () => ask(null),
    contested: asked &&
      area !== undefined && {
        name: areas.find(({ key }) => key === area)?.label || t('tables.area.lain'),
        tables: tablesByArea.get(area) ?? [],
        mine: roomOfWork(work, area, tablesByArea).room,
        theirs: roomIn(asked.theirs.plan, area, tablesByArea).room,
      },
    answer: (whose: 'mine' | 'theirs') => {
      if (!asked || area === undefined) return;
      // With areas a and b contested, "theirs" for a leaves b to ask and `given` as [a]. "mine"
      // for b then adds nothing, so the work is put onto the other plan with a alone given up.
      const given = whose === 'theirs' ? [...asked.given, area] : asked.given;
      const rest = asked.areas.slice(1);
      if (rest.length > 0) return ask({ ...asked, areas: rest, given });
      ask(null);
      const next = onNewerPlan(planWorkOf(outletId, undefined), asked.theirs, given);
      keepWork(next);
      void save(next);
    },
  };
}
