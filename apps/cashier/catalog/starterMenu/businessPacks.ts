import {
  BUSINESS_TYPES,
  type BusinessType,
  type BusinessTypeSlug,
  businessTypeBySlug,
} from '@meradin/domain/outlet/businessType';
import { JASA_TYPE_GROUPS } from '@meradin/domain/outlet/businessTypeNames';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import { useEffect } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import type { BusinessPack } from './packs/packParts';

const allPacks = createStore<readonly BusinessPack[]>([], 'device');

/** Only whoever sets up a business needs them: they come when they are first asked for. */
export async function loadPacks(): Promise<readonly BusinessPack[]> {
  const { BUSINESS_PACKS } = await import('./packs/allPacks');
  allPacks.set(BUSINESS_PACKS);
  return BUSINESS_PACKS;
}

/** Empty until they have come. */
export function usePacks(): readonly BusinessPack[] {
  const packs = useStore(allPacks);
  const isMissing = packs.length === 0;
  useEffect(() => {
    if (isMissing) loadPacks().catch((error) => console.warn('starter menu: the lists did not come', error));
  }, [isMissing]);
  return packs;
}

/** What people eat and drink while they play. */
const SIDE_PACKS = ['warkop_warmindo', 'minuman_esteh', 'coffee_shop'];

/** What such a business may sell: its own list first, then those of its neighbours. */
export function packsFor(
  packs: readonly BusinessPack[],
  type: string | undefined,
  vertical: Vertical,
): readonly BusinessPack[] {
  const known = businessTypeBySlug(type);
  const section = JASA_TYPE_GROUPS.find(({ slugs }) => known && slugs.includes(known.slug));
  const isNear = ({ group }: BusinessType) => group === known?.group;
  const neighbours = [...BUSINESS_TYPES].sort((one, other) => Number(isNear(other)) - Number(isNear(one)));
  const slugs = new Set<string | null | undefined>([
    known?.pack,
    ...(known?.group === 'hiburan' || type?.startsWith('sewa:') ? SIDE_PACKS : []),
    ...(section?.slugs ?? []),
    ...neighbours.map(({ pack }) => pack),
  ]);
  return [...slugs].flatMap((slug) =>
    packs.filter((pack) => pack.slug === slug && pack.vertical === vertical),
  );
}

/** The list of its very type; undefined where only those of others can help. */
export const ownPack = (packs: readonly BusinessPack[], type: string | undefined): BusinessPack | undefined =>
  packs.find(({ slug }) => slug === businessTypeBySlug(type)?.pack);

/** Whose list it is, by which it is called. */
export const packType = ({ slug }: BusinessPack) =>
  (slug === 'retail' ? 'warung_kelontong' : slug) as BusinessTypeSlug;
