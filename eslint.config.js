import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** The folders of `src/` from the top of the house to its ground: a file imports from its own folder and those below. */
const floors = ['app', 'pages', 'components', 'providers', 'platform', 'records'];

const wholeIonic = {
  name: '@ionic/angular',
  message: "Import from the component's own entry point, such as '@ionic/angular/ion-button'.",
};

/** What files on one floor may not import: the floors above them, and Ionic as a whole. */
function floorRules(floor, index) {
  const above = floors.slice(0, index).map((name) => `@/${name}/**`);
  const patterns = [
    { group: ['../*', '!../../../../sandbox/*', '!../../sandbox/*'], message: "Import by '@/…', not by a way up." },
  ];
  if (above.length > 0) patterns.push({ group: above, message: `${floor}/ may not import from a floor above it.` });
  return {
    files: [`src/${floor}/**/*.ts`],
    ignores: ['**/*.spec.ts', ...(floor === 'providers' ? ['src/providers/navigation.ts'] : [])],
    rules: { 'no-restricted-imports': ['error', { paths: [wholeIonic], patterns }] },
  };
}

export default defineConfig(
  { ignores: ['dist/', 'android/', 'ios/', '.angular/', '.cache/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: {
      'no-restricted-imports': ['error', { paths: [wholeIonic] }],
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
  ...floors.map(floorRules),
  {
    // A screen opens another by name; it never imports one.
    files: ['src/pages/**/*.ts'],
    ignores: ['**/*.spec.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [wholeIonic],
          patterns: [
            { group: ['@/app/**'], message: 'pages/ may not import from a floor above it.' },
            { group: ['@/pages/*/*/**', '../*'], message: 'Open another screen by its name instead.' },
          ],
        },
      ],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
    rules: {
      '@angular-eslint/template/prefer-control-flow': 'error',
    },
  },
);
