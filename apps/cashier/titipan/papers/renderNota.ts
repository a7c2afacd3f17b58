/*
 * Lays out a finished slip as printer bytes, once as the customer's nota and once as the label of
 * one bag. Both use the same large number, and both end by feeding and cutting the paper. Modes
 * such as bold or centred last until they are switched off, so each piece that turns one on turns
 * it off again. What a bag holds is worked out from the weights written down.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { fmtNum } from '../../kit/format/money';
import { visualWidth } from '../../printer/columns';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  receiptWidth,
  rowLine,
  separatorLine,
  tallText,
  text,
} from '../../printer/escpos';
import { besideValue } from '../../printer/slips/lineRows';
import { centred } from '../../printer/slips/slipHeading';
import { SLIP_TEXTS } from './slipTexts';
import { kgText, type SlipLine, type TitipanSlip } from './titipanSlip';

/** What the customer takes home. In the order in which people look: whose shop, which number, when to come back. */
export function renderNota(slip: TitipanSlip): Uint8Array {
  const texts = SLIP_TEXTS[slip.lang];
  const { total, paid, ref } = slip;
  // The order here is the order on paper. Optional parts give empty text or empty bytes, so they
  // leave no gap.
  return concat(
    init(),
    alignCenter(),
    bold(true),
    text(centred(slip.shopName)),
    bold(false),
    text(slip.place.map((line) => centred(line)).join('')),
    number(slip),
    alignLeft(),
    text(separatorLine()),
    large(texts.ready, slip.ready),
    text(rowLine(texts.received, slip.received) + besideValue('', slip.customerName, slip.phone)),
    ref ? (ref.isBig ? large('', ref.value) : text(rowLine(ref.name, ref.value))) : new Uint8Array(),
    text(indented(slip.itemDesc)),
    text((slip.count && rowLine('', slip.count)) + separatorLine()),
    text(goodsOf(slip) + separatorLine()),
    text(slip.sums.map(({ label, amount }) => rowLine(label, fmtNum(amount))).join('')),
    text(rowLine(texts.total, fmtNum(total)) + rowLine(texts.paid, fmtNum(paid))),
    restOf(slip),
    text(separatorLine()),
    ...(slip.notes ? [bold(true), text(`${texts.notes}\n`), bold(false), text(centredLeft(slip.notes))] : []),
    alignCenter(),
    text((slip.unclaimedNote ? centred(slip.unclaimedNote) : '') + centred(texts.show)),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}

/**
 * Empty text stays empty, so a missing note or option takes no line.
 */
const indented = (line: string) => (line ? centredLeft(line) : '');

export const goodsOf = ({ lines }: TitipanSlip): string =>
  lines
    .map(
      ({ name, amount, sub, options, note }) =>
        besideValue('', name, fmtNum(amount)) + [sub, options, note].map(indented).join(''),
    )
    .join('');

/** What is still to be paid, or goes back. */
export function restOf({ lang, total, paid }: TitipanSlip): Uint8Array {
  const texts = SLIP_TEXTS[lang];
  // 72.800 less 50.000 leaves 22.800 to pay. Below zero the customer has paid too much: the label
  // changes and the amount is shown without its sign.
  const rest = total - paid;
  if (rest === 0) return large(texts.paidFull, '');
  return large(rest > 0 ? texts.rest : texts.over, fmtNum(Math.abs(rest)));
}

/** Wrapped at the left edge, two columns in. */
export const centredLeft = (words: string): string =>
  centred(words, receiptWidth() - 2)
    .split('\n')
    .map((line) => line && `  ${line}`)
    .join('\n');

/**
 * Tall letters keep their width, so the row is laid out over the full columns.
 */
export const large = (label: string, value: string): Uint8Array =>
  concat(bold(true), tallText(true), text(rowLine(label, value)), tallText(false), bold(false));

/** As large as the paper takes it; else the part that people say, and all of it below. */
export function number({ notaNumber }: TitipanSlip): Uint8Array {
  // Double size takes two columns for each one: the ten of 'LDY-A-0142' need twenty. For the same
  // reason the text is centred over half the width.
  const fits = visualWidth(notaNumber) * 2 <= receiptWidth();
  const said = fits ? notaNumber : shortNota(notaNumber);
  return concat(
    bold(true),
    doubleSize(true),
    text(centred(said, Math.floor(receiptWidth() / 2))),
    doubleSize(false),
    said === notaNumber ? new Uint8Array() : text(centred(notaNumber)),
    bold(false),
  );
}

/** What sticks on one bag, counted from 1. */
export function renderBagLabel(slip: TitipanSlip, bag: number): Uint8Array {
  const texts = SLIP_TEXTS[slip.lang];
  const { ref, bags } = slip;
  // Used twice below: all names first in bold, then the weights that are known.
  const content = bagContent(slip, bag);
  return concat(
    init(),
    alignLeft(),
    bold(true),
    text(rowLine(slip.shopName.toUpperCase(), `${bag}/${bags}`)),
    bold(false),
    alignCenter(),
    number(slip),
    text(centred(slip.customerName)),
    ref
      ? concat(
          bold(true),
          text(centred(ref.name && !ref.isBig ? `${ref.name}: ${ref.value}` : ref.value)),
          bold(false),
        )
      : new Uint8Array(),
    text(slip.itemDesc ? centred(slip.itemDesc) : ''),
    bold(true),
    text(content.map(({ name, options }) => centred(options ? `${name}: ${options}` : name)).join('')),
    bold(false),
    text(content.map(({ grams }) => (grams ? centred(kgText(grams)) : '')).join('')),
    bold(true),
    text(centred(`${texts.readyShort} ${slip.ready}`)),
    bold(false),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}

type Content = Pick<SlipLine, 'name' | 'options'> & { grams?: number };

/** What is in a bag, as far as it was written down: weighed bags first, then one with whatever is counted. */
export function bagContent({ lines, bags }: Pick<TitipanSlip, 'lines' | 'bags'>, bag: number): Content[] {
  // One entry for each weight, in the order of the lines, so a bag's number is its place in this
  // list.
  const weighed = lines.flatMap((line): Content[] => line.bagGrams.map((grams) => ({ ...line, grams })));
  // Undefined for a bag beyond the last weight.
  const found = weighed[bag - 1];
  // As many weights as bags: each bag has its own.
  if (weighed.length === bags) return found ? [found] : [];
  // With a single line there is no doubt what is in the bag; the weight is left out, since the
  // weights don't match the bags.
  if (lines.length === 1) return lines.map(({ name, options }) => ({ name, options }));
  // Two weights, three bags and nothing guessed: bags 1 and 2 are the weighed ones. A guessed
  // line, or more weights than bags, makes the match unsure.
  const isKnown = weighed.length < bags && !lines.some(({ isGuessed }) => isGuessed);
  if (isKnown && found) return [found];
  // If the match is known, bag 3 gets the lines without weights; if not, the label names all
  // lines.
  const rest = isKnown ? lines.filter(({ bagGrams }) => bagGrams.length === 0) : lines;
  return rest.map(({ name, options }) => ({ name, options }));
}
