import type { Names } from '@meradin/wire/catalog/items';

export const hasName = (names: Names = {}): boolean => Object.values(names).some((name) => name.trim());
