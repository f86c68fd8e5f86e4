import { globSync, readFileSync } from 'node:fs';
import type { Platform } from '../phone-project.ts';

/** How a method answers the app: not at all, once, or again and again. */
export type Answering = 'none' | 'promise' | 'callback';

/** A plugin as its native sources declare it. */
export interface Plugin {
  name: string;
  methods: Map<string, Answering>;
  /** Every text in its sources, among them the names of the options that it reads. */
  words: Set<string>;
}

/** What every plugin inherits. */
const inherited: [string, Answering][] = [
  ['addListener', 'none'],
  ['removeListener', 'none'],
  ['removeAllListeners', 'promise'],
  ['checkPermissions', 'promise'],
  ['requestPermissions', 'promise'],
];

const readers = { android: readJava, ios: readSwift };

/** The native plugins that a phone's project has, by the names that the app calls them by. */
export function installedPlugins(platform: Platform): Map<string, Plugin> {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  const plugins = Object.keys(dependencies).flatMap((name) => {
    const sources = [...nativeSources(name, 'android'), ...nativeSources(name, 'ios')];
    // Some options are for one platform only, and the app gives them to both.
    const words = new Set(sources.flatMap((source) => Array.from(source.matchAll(/"(\w+)"/g), ([, word]) => word)));
    return nativeSources(name, platform)
      .flatMap(readers[platform])
      .map(([name, methods]) => ({ name, methods: new Map([...inherited, ...methods]), words }));
  });
  return new Map(plugins.map((plugin) => [plugin.name, plugin]));
}

function nativeSources(dependency: string, platform: Platform): string[] {
  const folder = `node_modules/${dependency}`;
  // Capacitor's own plugins come with each platform's runtime.
  const pattern = dependency === `@capacitor/${platform}` ? `${folder}/**` : `${folder}/${platform}/**`;
  return globSync(`${pattern}/*.{java,kt,swift,m}`, { exclude: (path) => /test/i.test(path) }).map((file) =>
    readFileSync(file, 'utf8')
      .replace(/\/\*[^]*?\*\//g, '')
      .replace(/^\s*\/\/.*$/gm, ''),
  );
}

type Declared = [name: string, methods: [string, Answering][]];

function readJava(source: string): Declared[] {
  const declared = /^@CapacitorPlugin\b(?:\(([^]*?)\)\s*(?:@|public|class))?/m.exec(source);
  const methods = Array.from(
    source.matchAll(/@PluginMethod\b(?:\(([^)]*)\))?[^(]*?(?:void|fun)\s+(\w+)\s*\(/g),
    ([, options = '', method]): [string, Answering] => [method, answering(/RETURN_(\w+)/.exec(options)?.[1])],
  );
  if (!declared || methods.length === 0) return [];
  const name = /\bname\s*=\s*"(\w+)"/.exec(declared[1] ?? '') ?? /\bclass (\w+)/.exec(source)!;
  return [[name[1], methods]];
}

function readSwift(source: string): Declared[] {
  const name = /\bjsName\s*=\s*"(\w+)"|\bCAP_PLUGIN\(\w+,\s*"(\w+)"/.exec(source);
  if (!name) return [];
  const declarations =
    /(?:CAPPluginMethod|\.init)\((?:name:\s*"|(?:selector:\s*)?#selector\()(\w+)[^,\n]*(?:,\s*returnType:\s*CAPPluginReturn(\w+))?|CAP_PLUGIN_METHOD\((\w+),\s*CAPPluginReturn(\w+)/g;
  const methods = Array.from(
    source.matchAll(declarations),
    ([, method, type, older, olderType]): [string, Answering] => [method ?? older, answering(type ?? olderType)],
  );
  return [[name[1] ?? name[2], methods]];
}

function answering(type = 'promise'): Answering {
  return type.toLowerCase() as Answering;
}
