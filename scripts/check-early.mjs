import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parse } from '@babel/parser';
import babelTraverse from '@babel/traverse';
import { root } from './run.mjs';

// Node and the test runner read this package differently.
const traverse = babelTraverse.default ?? babelTraverse;

/** Methods that call what they are given before they answer. */
const AT_ONCE =
  'map|flatMap|filter|forEach|some|every|reduce|find|findIndex|findLast|sort|toSorted|replace|from';
const isAtOnce = new RegExp(`^(${AT_ONCE})$`);
const callsAtOnce = new RegExp(`\\.(${AT_ONCE})\\(`);

/**
 * Answers one line for each name that a callback reads before the line that gives it its value. The compiler says nothing of
 * these, since a callback could run later; in `map` and its like it runs at once, and the page breaks off.
 * @param {string} file
 * @param {string} text
 * @returns {string[]}
 */
export function earlyNames(file, text) {
  if (!mayReadEarly(text)) return [];
  const found = [];
  const plugins = ['typescript', ...(file.endsWith('x') ? ['jsx'] : [])];
  traverse(parse(text, { sourceType: 'module', plugins }), {
    Scopable(place) {
      if (place.scope.path !== place || place.isProgram()) return;
      const home = place.isFunction() ? place : place.getFunctionParent();
      for (const { kind, path, referencePaths, identifier } of Object.values(place.scope.bindings)) {
        if ((kind !== 'const' && kind !== 'let') || !path.isVariableDeclarator()) continue;
        for (const reference of referencePaths) {
          const { start, loc } = reference.node;
          if (start >= path.node.start || !runsAtOnce(reference, home)) continue;
          found.push(
            `${file}:${loc.start.line} reads ${identifier.name} before line ${path.node.loc.start.line}`,
          );
        }
      }
    },
  });
  return found;
}

/** Understanding a file takes ten times as long as a look at its words, which rules most of them out. */
function mayReadEarly(text) {
  const blocks = text.split(/\n(?=[^\s})\]])/).filter((block) => callsAtOnce.test(block));
  return blocks.some((block) =>
    Array.from(block.matchAll(/\b(?:const|let)\s+(\w+|\{[^}]*\}|\[[^\]]*\])/g)).some(({ 1: names, index }) =>
      names.match(/\w+/g).some((name) => {
        const at = block.search(new RegExp(`(?<![.\\w])${name}\\b(?!:)`));
        return at >= 0 && at < index;
      }),
    ),
  );
}

/** All functions between the name and its line are callbacks that run at once. */
function runsAtOnce(reference, home) {
  let inner = reference.getFunctionParent();
  while (inner && inner !== home) {
    const call = inner.parentPath;
    if (!call?.isCallExpression() || call.node.callee.type !== 'MemberExpression') return false;
    if (!isAtOnce.test(call.node.callee.property.name)) return false;
    inner = call.getFunctionParent();
  }
  return true;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const found = ['apps', 'packages'].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true })
      .map((name) => `${folder}/${name}`)
      .filter((name) => /(?<!\.d)\.tsx?$/.test(name) && !/\/(node_modules|dist)\//.test(name))
      .flatMap((name) => earlyNames(name, readFileSync(join(root, name), 'utf8'))),
  );
  for (const line of found) console.error(line);
  process.exit(found.length ? 1 : 0);
}
