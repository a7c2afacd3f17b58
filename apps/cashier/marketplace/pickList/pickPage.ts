/*
 * Builds the pick list as one complete HTML document in a string. The figures come from the view
 * and the wording from pickTexts; small helpers turn them into shelves, lines and orders, which
 * are joined at the end. Text becomes markup through tag, which escapes it and yields nothing for
 * an empty string, so the parts can be strung together without asking which of them apply.
 */
import type { PickEntry } from '@meradin/wire/marketplace/marketplaceOrders';
import { escaped } from '../../printer/slipHtml';
import { lineName } from '../returns/outcome';
import { type PickPaper, pickTexts } from './pickTexts';

/** Names and notes were typed by strangers: whatever comes here is text. */
const tag = (name: string, look: string, content: string) =>
  content === '' ? '' : `<${name} class="${look}">${escaped(content)}</${name}>`;

/**
 * The one-letter and short class names are the looks handed to tag. An item isn't split over two
 * sheets where that can be avoided, so a box stays with its orders.
 */
const STYLE = `
  @page { margin: 14mm }
  body { margin: 0; font: 13px/1.45 system-ui, sans-serif; color: #0f172a }
  h1 { margin: 0; font-size: 22px } h2 { margin: 22px 0 6px; font-size: 15px; border-bottom: 2px solid }
  p { margin: 4px 0 } ul { margin: 2px 0 0; padding-left: 44px }
  .m { color: #475569 } .bad { color: #b91c1c; font-weight: 700 } .note { color: #6b5200 }
  .item { padding: 6px 0; break-inside: avoid } .item + .item { border-top: 1px solid #e2e8f0 }
  .head { display: flex; gap: 12px; font-weight: 700; font-size: 15px } .head span:first-child { flex: 1 }`;

/** The pick list for printers that only the system knows. */
export function pickPage(paper: PickPaper): string {
  const { view } = paper;
  const texts = pickTexts(paper);
  // What is passed as more goes in unescaped, so it must already be markup made by tag.
  const order = (entry: PickEntry, more = '') =>
    `<li>${tag('span', entry.late ? 'bad' : '', texts.order(entry))}${tag('div', 'note', texts.note(entry))}${more}</li>`;
  // The first span takes all the free width and pushes the units to the right edge.
  const head = (name: string, units: string) =>
    `<div class="head">${tag('span', '', `☐ ${name}`)}${tag('span', '', units)}</div>`;
  const shelves = view.shelves.map(({ location, lines }) => {
    const items = lines.map((line) =>
      [
        `<div class="item">${head(line.name, `${line.units} pcs`)}`,
        tag('div', 'm', texts.about(line)),
        tag('div', 'bad', texts.short(line)),
        line.orders.length > 0 ? `<ul>${line.orders.map((entry) => order(entry)).join('')}</ul>` : '',
        ...line.cancel_requested.map((entry) => tag('div', 'bad', texts.cancel(entry))),
        '</div>',
      ].join(''),
    );
    return tag('h2', '', texts.shelf(location)) + items.join('');
  });
  // Held orders are listed by order, not by shelf, so their goods are nested under each of them
  // with a box of their own.
  const held = view.held.map((entry) =>
    order(
      entry,
      entry.items.map((item) => tag('div', '', `☐ ${lineName(item)} × ${item.quantity}`)).join(''),
    ),
  );
  // The title element is written without tag and has to escape the outlet's name itself.
  return `<!doctype html><html><head><meta charset="utf-8"><title>${escaped(texts.title)}</title>
<style>${STYLE}</style></head><body>
${tag('h1', '', texts.title)}${tag('p', 'm', `${texts.printedAt} · ${texts.totals}`)}
${texts.warnings.map((warning) => tag('p', 'bad', warning)).join('')}${tag('p', '', texts.empty)}
${shelves.join('\n')}
${held.length > 0 ? `${tag('h2', '', texts.heldTitle)}<ul>${held.join('')}</ul>` : ''}
</body></html>`;
}
