/*
 * Turns a code into a sale, a sheet to choose from, a question to the server or a miss. The
 * catalog at hand is asked first; only a code it can't place, and that may be a piece's number,
 * goes on to sellPiece. The result comes back at once, and where the outcome is still open, isIn
 * is a promise of it.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { useCallback } from 'react';
import { addItem } from '../../cart/addItem';
import { findScanned } from '../../catalog/findScanned';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { TextParams, Translate } from '../../i18n/translate';
import { choiceSheet } from '../menu/choiceSheet';
import { openSheet } from '../sheets';
import { clearMiss, type ScanMiss, showMiss } from './scanMiss';
import { mayBePiece, sellPiece } from './sellPiece';

export type Rung =
  | { kind: 'added'; itemId: string; name: string; isIn: true | Promise<boolean> }
  /** Something has to be chosen first. */
  | { kind: 'opened' }
  /** It may be the number of a single piece, which the server knows. */
  | { kind: 'asked'; isIn: Promise<boolean> }
  | { kind: 'missed'; miss: ScanMiss };

/**
 * The keys are the kinds of findScanned that sell nothing, so a new kind there needs its text
 * here.
 */
const MISS_KEYS = {
  out: 'shop.scanOutTpl',
  hidden: 'shop.scanHiddenTpl',
  unknown: 'shop.scanUnknownTpl',
  notLoaded: 'shop.scanNotLoadedTpl',
  miss: 'shop.scanMissTpl',
} as const;

/** Sells what stands behind a code, however it came in. */
export function useRing(): (code: string) => Rung {
  const t = useT();
  const locale = useLocale();
  return useCallback((code) => ring(code, t, locale), [t, locale]);
}

function ring(code: string, t: Translate, locale: string): Rung {
  const found = findScanned(code);
  if (found.kind === 'add' || found.kind === 'choose') {
    const { item, size } = found;
    const name = pickName(item, locale);
    clearMiss();
    // Even goods found as 'choose' may yield no sheet; they are then added like any others.
    const sheet = found.kind === 'choose' && choiceSheet(item, name, size?.id);
    if (!sheet) return { kind: 'added', itemId: item.id, name, isIn: addItem(item, { variant: size }) };
    openSheet(sheet);
    return { kind: 'opened' };
  }
  const what: TextParams = 'code' in found ? { code: found.code } : { name: found.name };
  const miss: ScanMiss = {
    text: t(MISS_KEYS[found.kind], what),
    ...(found.kind === 'unknown' && { unknownCode: found.code }),
  };
  // The miss isn't shown yet. sellPiece shows it only if the server has no such number.
  if ((found.kind === 'miss' || found.kind === 'unknown') && mayBePiece(found.code))
    return { kind: 'asked', isIn: sellPiece(found.code, miss, t) };
  showMiss(miss);
  return { kind: 'missed', miss };
}
