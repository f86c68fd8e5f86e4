import { readdirSync, readFileSync } from 'node:fs';
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** The folders of `src/` from the top of the house to its ground: a file imports from its own folder and those below. */
const floors = ['testing', 'tour', 'app', 'pages', 'components', 'providers', 'platform', 'records'];

/** Refuses every way to import what a pattern names, also on demand. */
const refuse = (pattern, message) => ({
  selector: `[source.value=/${pattern.replaceAll('/', String.raw`\x2F`)}/]`,
  message,
});

const heavyIonic = [
  refuse(
    '^@ionic/angular(/common|/lazy)?$',
    "Import from the component's own entry point, such as '@ionic/angular/ion-button'.",
  ),
  refuse(
    '^@ionic/angular/(ion-back-button|ion-router-link|ion-router-outlet|ion-tabs|provide)$',
    "This brings Angular's router into the start-up code. For the way back there is 'app-back-button'.",
  ),
];
const wayUp = refuse('^[.][.]/', "Import by '@/…', not by a way up.");
const sandbox = refuse('^@sandbox/', 'Only the tests and the tour may know the sandbox.');

const importRules = (folder, ...refused) => ({
  files: [`src/${folder}/**/*.ts`],
  ignores: ['**/*.spec.ts', 'src/pages/*/tour.ts'],
  rules: { 'no-restricted-syntax': ['error', ...heavyIonic, ...refused] },
});

/** The folders of an area's screens. Its other folders hold what those screens share. */
function screenFolders(area) {
  const screens = readFileSync(`src/pages/${area}/screens.ts`, 'utf8');
  return [...screens.matchAll(/import\('\.\/(.+)\/[^/]+'\)/g)].map(([, folder]) => folder);
}

function floorRules(floor, index) {
  if (index === 0) return [];
  const floorsAbove = floors.slice(0, index).join('|');
  const above = refuse(`^@/(${floorsAbove})/`, `${floor}/ may not import from a floor above it.`);
  if (floor === 'tour') return importRules(floor, wayUp, above);
  // They reach each other by a way up, since Node runs them too.
  if (floor === 'records')
    return importRules(floor, refuse(`^[.][.]/([.][.]|${floorsAbove})/`, 'Stay within records/.'), sandbox);
  if (floor !== 'pages') return importRules(floor, wayUp, above, sandbox);
  return readdirSync('src/pages').map((area) => {
    const message = "Open another screen by its name instead; what areas share lies in 'components' and below.";
    const others = `^@/pages/((?!${area}/)|${area}/(${screenFolders(area).join('|')})/)`;
    return importRules(`pages/${area}`, wayUp, above, sandbox, refuse(others, message));
  });
}

/** What only a screen reader says, written in English alone. */
const named = '[name=/^(alt|aria-label|aria-roledescription|appLongPress)$/]';
const englishNames = [
  `TextAttribute${named}[value=/[a-z]/i]`,
  `BoundAttribute${named} LiteralPrimitive[value=/[a-z]/i]:not(BindingPipe *, Binary[operation=/=/] > *)`,
  // These have English names by themselves.
  "Element[name=/^ion-(back|menu)-button$/]:not(:has(BoundAttribute[name='aria-label']))",
  "Element[name='ion-searchbar']:not(:has(BoundAttribute[name='appSearchName']))",
].map((selector) => ({ selector, message: "Name it in every language: `'…' | spoken`." }));

export default defineConfig(
  { ignores: ['dist/', 'android/', 'ios/', '.angular/', '.cache/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: {
      'no-restricted-syntax': ['error', ...heavyIonic],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      eqeqeq: 'error',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['app', 'page', 'text', 'emoji'], style: 'kebab-case' },
      ],
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
      '@angular-eslint/directive-selector': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/providers/resource.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        { name: '@angular/core', importNames: ['resource'], message: "Take that of '@/providers/resource'." },
      ],
    },
  },
  {
    files: ['src/records/**/*.ts', 'src/settings.ts', 'sandbox/**/*.ts', 'scripts/**/*.ts', '*.ts'],
    ignores: ['src/**/*.spec.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: '^@(sandbox)?/|^[.].*/[^.]+$',
              message: "Node runs this file too, and finds others only by their way from here, such as '../reader.ts'.",
            },
          ],
        },
      ],
    },
  },
  floors.map(floorRules),
  {
    // It knows the screens by their types alone, which lie above it.
    files: ['src/providers/screens/navigation.ts'],
    rules: {
      'no-restricted-syntax': ['error', ...heavyIonic, wayUp],
      '@typescript-eslint/no-restricted-imports': [
        'error',
        { patterns: [{ regex: '^@/(testing|app|pages|components)/', allowTypeImports: true }] },
      ],
    },
  },
  Object.entries({
    engine: '^[.][.]/',
    company: '/(areas/|sandbox[.]ts)',
    areas: '/(areas/|sandbox[.]ts)',
  }).map(([folder, above]) => ({
    files: [`sandbox/${folder}/**/*.ts`],
    rules: { 'no-restricted-syntax': ['error', refuse(above, 'Areas stand on the company, and that on the engine.')] },
  })),
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
    rules: {
      '@angular-eslint/template/prefer-control-flow': 'error',
    },
  },
  {
    files: ['src/**/*.html'],
    ignores: ['**/*.spec.ts/**'],
    rules: { 'no-restricted-syntax': ['error', ...englishNames] },
  },
);
