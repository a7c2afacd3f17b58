/*
 * Counts what is drawn again after a tap, a letter in the search and the arrival of the menu. The
 * spied modules keep their real code and only record their calls, so the till behaves as usual
 * while the records tell which tiles, lines and buttons were drawn. Calls from setting the scene
 * are cleared right before the step that is measured. The menu comes from `catalogLoad`, a store
 * that outlives a test, so each test sets it before it draws.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { Profiler } from 'react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { lineDetail } from '../cart/lineDetail';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { catalogLoad } from '../catalog/catalogStore';
import { ProductPicture } from '../catalog/ProductPicture';
import { projectCatalog } from '../catalog/projectCatalog';
import { Press } from '../kit/Press';
import { afterPaint } from '../platform/afterPaint';
import { ALL_IN_FULL } from '../shell/tablet/fitBar';
import { renderInTill } from '../testing/renderInTill';
import { FnbBarOrder } from './FnbBarOrder';
import { tileFact } from './menu/tileFact';
import { aMenuItem } from './menuItem.fixture';
import { contextChipText } from './order/contextChipText';
import { SellView } from './SellView';
import { useFnbBarOrder } from './useFnbBarOrder';

// Each of them works once whenever its tile, its line or the bar is drawn.
vi.mock('../catalog/ProductPicture', { spy: true });
vi.mock('../cart/lineDetail', { spy: true });
vi.mock('../kit/Press', { spy: true });
vi.mock('./menu/tileFact', { spy: true });
vi.mock('./order/contextChipText', { spy: true });
vi.mock('../session/permissions/useCan', () => ({ useCan: () => true, useCapMode: () => 'allow' }));
// Work put off until after the paint runs at once here, so a tap's later draws have happened by
// the time the calls are read. The search test puts its own version in place to hold that work
// back.
vi.mock('../platform/afterPaint', () => ({
  afterPaint: vi.fn((work: () => void) => {
    work();
    return () => {};
  }),
}));

function Bar() {
  useFnbBarOrder();
  return <FnbBarOrder fit={ALL_IN_FULL} />;
}

// Both products are tapped once before the calls are cleared, so the measured tap raises a Latte
// line that is already there from 1 to 2 instead of adding one.
test('a tap draws one tile, one line, what counts or adds them up, and nothing else', () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const maps = buildCatalogMaps(
    [aMenuItem('Latte', 28_000, { image_url: '/latte.webp' }), aMenuItem('Donat', 9_000)],
    [],
  );
  catalogLoad.set({ status: 'ok', data: projectCatalog(maps, 'id-ID') });
  renderInTill(
    <>
      <Bar />
      <SellView />
    </>,
  );
  const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  tap(/^Donat, /);
  tap(/^Latte, /);

  vi.clearAllMocks();
  tap(/^Latte, /);
  expect(vi.mocked(ProductPicture).mock.calls.map(([{ product }]) => product.name)).toEqual(['Latte']);
  expect(vi.mocked(lineDetail).mock.calls.map(([{ name, qty }]) => [name, qty])).toEqual([['Latte', 2]]);
  expect(contextChipText).not.toHaveBeenCalled();
  // The pay button is among them because its amount changes: 9,000 for the Donat and 2 × 28,000
  // for the Latte make 65,000. A button without a label is known by its `testID`.
  expect(vi.mocked(Press).mock.calls.map(([{ label, testID }]) => label ?? testID)).toEqual([
    'Baru',
    'Rincian total',
    'Bayar nanti',
    'Bayar Rp 65.000',
  ]);
});

test('a letter in the search draws the first row alone until that is on the screen', () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  // Items 0 to 19 are Teh and 20 to 39 are Kopi, so a search for "k" leaves the latter twenty, and
  // Kopi 20 must come first.
  const items = Array.from({ length: 40 }, (_, index) =>
    aMenuItem(`${index < 20 ? 'Teh' : 'Kopi'} ${index}`, 9_000, { image_url: '/cup.webp' }),
  );
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps(items, []), 'id-ID') });
  renderInTill(<SellView />);
  const drawn = () => vi.mocked(ProductPicture).mock.calls.map(([{ product }]) => product.name);
  const paints: (() => void)[] = [];
  // Holds the work back until the test runs it; the function it returns takes the work off the
  // list again, as a cancel would.
  vi.mocked(afterPaint).mockImplementation((work) => {
    paints.push(work);
    return () => void paints.splice(paints.indexOf(work), 1);
  });

  vi.clearAllMocks();
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: 'k' } });
  const first = drawn();
  expect(first[0]).toBe('Kopi 20');
  expect(first.length).toBeLessThan(5);
  // No other place is even asked what stands there.
  expect(tileFact).toHaveBeenCalledTimes(first.length);

  vi.clearAllMocks();
  act(() => {
    // Runs over a copy, since work that is run may add to `paints` or take something off it.
    for (const work of [...paints]) work();
  });
  // The second draw goes on where the first one stopped: after a first row of 4 it starts with
  // Kopi 24 and Kopi 25, and doesn't draw the first four again.
  expect(drawn().slice(0, 2)).toEqual([`Kopi ${20 + first.length}`, `Kopi ${21 + first.length}`]);
});

test('a menu that has just been read is not called empty while its tiles are still to be drawn', () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  catalogLoad.set({ status: 'loading' });
  const shown: string[] = [];
  // The profiler notes the text of the page at each commit. Looking at the last state alone would
  // miss an empty notice that stood there for one draw in between.
  renderInTill(
    <Profiler id="till" onRender={() => shown.push(document.body.textContent)}>
      <SellView />
    </Profiler>,
  );
  const maps = buildCatalogMaps([aMenuItem('Latte', 28_000)], []);
  act(() => catalogLoad.set({ status: 'ok', data: projectCatalog(maps, 'id-ID') }));
  expect(shown.at(-1)).toContain('Latte');
  expect(shown.filter((text) => /masih kosong/.test(text))).toEqual([]);
});
