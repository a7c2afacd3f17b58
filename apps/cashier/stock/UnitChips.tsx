import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { unitName } from './stockTexts';

/** In which unit it is typed. */
export function UnitChips(props: {
  units: readonly PadUnit[];
  unit: PadUnit;
  onChoose: (unit: PadUnit) => void;
}) {
  const t = useT();
  const { units, unit, onChoose } = props;
  return units.map((each) => (
    <SelectChip
      key={each.label}
      label={unitName(t, each)}
      selected={each.label === unit.label && each.factor === unit.factor}
      onPress={() => onChoose(each)}
    />
  ));
}
