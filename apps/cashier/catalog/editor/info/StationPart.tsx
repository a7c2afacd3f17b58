import {
  cleanStation,
  isNotMade,
  MAIN_KITCHEN,
  NOT_MADE,
  resolveStation,
  stationKey,
} from '@meradin/domain/kitchen/station';
import { useMemo } from 'react';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { FormPart } from '../../../kit/form/FormPart';
import { useStore } from '../../../platform/createStore';
import { catalogLists } from '../../catalogStore';
import { useDraft } from '../useDraft';
import { ChipChoice } from './ChipChoice';
import { NewChoice } from './NewChoice';
import { useTypedStation } from './useTypedStation';

/** Where it is made, which decides where its ticket is printed. */
export function StationPart() {
  const t = useT();
  const { kitchenStation, categoryId } = useDraft();
  const stations = useStations(kitchenStation);
  const categories = useStore(catalogLists, (lists) => lists?.categories);
  const inherited = useMemo(
    () => resolveStation(undefined, categoryId, new Map((categories ?? []).map((each) => [each.id, each]))),
    [categories, categoryId],
  );
  const { typed, type, choose, add } = useTypedStation();
  const isMain = kitchenStation === MAIN_KITCHEN;
  return (
    <FormPart
      label={t('catalogItemEditor.field.station')}
      hint={
        kitchenStation
          ? undefined
          : isNotMade(inherited)
            ? t('catalogItemEditor.field.stationNoneOfCategory')
            : inherited
              ? t('catalogItemEditor.field.stationOfCategoryTpl', { station: inherited })
              : t('catalogItemEditor.field.stationMain')
      }
    >
      <ChipChoice
        options={[
          ...[...stations].map(([id, label]) => ({ id, label })),
          ...(inherited || isMain ? [{ id: MAIN_KITCHEN, label: t('stationBoard.others') }] : []),
          { id: NOT_MADE, label: t('catalogItemEditor.field.stationNone') },
        ]}
        value={isMain || isNotMade(kitchenStation) ? kitchenStation : stationKey(kitchenStation)}
        onChange={(id) => choose(id === NOT_MADE || id === MAIN_KITCHEN ? id : (stations.get(id) ?? ''))}
        none={t('catalogItemEditor.field.stationAuto')}
      >
        <NewChoice
          // Closes once another one is chosen, or this one added.
          key={kitchenStation}
          label={t('catalogItemEditor.field.stationNew')}
          limit={(text) => clampText(text, 'kitchenStation')}
          initial={typed}
          onType={type}
          onAdd={add}
        />
      </ChipChoice>
    </FormPart>
  );
}

/** Whether there is a choice at all. A café that has just opened makes everything in one kitchen. */
export const useHasStations = () => useStations('').size > 0;

/** All that anybody has named so far, each once, however it was typed. */
function useStations(chosen: string): ReadonlyMap<string, string> {
  const lists = useStore(catalogLists);
  const ofOutlet = useTillOutlet()?.kitchen_stations;
  return useMemo(() => {
    const named = [
      ...(ofOutlet ?? []),
      ...(lists?.categories ?? []).map(({ kitchen_station }) => kitchen_station),
      ...(lists?.items ?? []).map(({ kitchen_station }) => kitchen_station),
      chosen,
    ];
    const found = new Map<string, string>();
    for (const name of named) {
      const key = stationKey(name);
      if (key && !found.has(key)) found.set(key, cleanStation(name));
    }
    return found;
  }, [lists, ofOutlet, chosen]);
}
