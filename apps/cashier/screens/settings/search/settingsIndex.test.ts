import { expect, test } from 'vitest';
import { translate } from '../../../i18n/translate';
import { settingsPanels } from '../settingsPanels';
import { settingsIndex } from './settingsIndex';

test('whatever can be found has a panel that holds it and a name', () => {
  const panels = settingsPanels.map(({ id }) => id);
  expect(settingsIndex.filter(({ panel }) => !panels.includes(panel))).toEqual([]);
  expect(settingsIndex.filter(({ labelKey }) => translate(labelKey, 'ID') === labelKey)).toEqual([]);
});
