/*
 * Sets the lint rules of the project, above all which folder below src/app may import from which.
 * The ordered feature list is turned into import policies by mayUseWhatStandsBelow, and these
 * follow the fixed ones for core and the interface kit. Where several policies match, the last one
 * decides: the general ban between features therefore stands first, and the policies of each
 * feature open what it may use. Config blocks work the same way, so that the one for
 * *.till.spec.ts can switch the boundaries off again.
 */
import angular from 'angular-eslint';
import boundaries from 'eslint-plugin-boundaries';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** From top to bottom: a feature may use those below it, so that there are no circles. */
const features = [
  'entry',
  'shell',
  'settings',
  'other-tables',
  'reports',
  'selling',
  'restaurant',
  'sale-view',
  'documents',
  'till',
  'payment',
  'master-data',
  'header',
  'offline',
  'sale',
  'salesman',
  'devices',
];

/** @param {string} name @param {number} position */
function mayUseWhatStandsBelow(name, position) {
  const from = { element: { type: 'feature', captured: { name } } };
  /** @param {string[]} names */
  const among = (names) => ({ element: { type: 'feature', captured: { name: names } } });
  // The position is the index that flatMap hands in. For 'settings', at 2, this gives 'entry' and
  // 'shell'; the feature itself is in neither list. For 'entry' it is empty, and the ban on what
  // stands above falls away. Moving a name in the list is enough to change what it may import.
  const above = features.slice(0, position);
  // Empty for 'devices', the last: its policies for pages and routes are dropped, while the first
  // stays, because it names the feature itself.
  const below = features.slice(position + 1);
  const policies = [
    { from, allow: { to: among([name, ...below]) } },
    {
      from,
      disallow: { to: { ...among(below), file: { categories: ['page'] } } },
      message:
        'A page belongs to its feature: lead to it through NavService, or open a dialog through a service.',
    },
    { from: { ...from, file: { categories: ['routes'] } }, allow: { to: among(below) } },
    {
      from,
      disallow: { to: among(above) },
      message: `{{ to.element.captured.name }}/ stands above ${name}/: move what both need into ${name}/ or core/, or let {{ to.element.captured.name }}/ hand it in.`,
    },
  ];
  // An empty list of names would match every feature.
  return policies.filter((policy) => !JSON.stringify(policy).includes('"name":[]'));
}

export default defineConfig(
  { ignores: ['dist/**', '.angular/**', 'node_modules/**', 'test-results/**', 'public/**'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended],
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { boundaries },
    settings: {
      'import/resolver': { node: { extensions: ['.ts'] } },
      'boundaries/elements': [
        { type: 'core', pattern: 'src/app/core' },
        { type: 'components', pattern: 'src/app/components' },
        { type: 'showcase', pattern: 'src/app/showcase' },
        { type: 'feature', pattern: 'src/app/*', capture: ['name'] },
      ],
      'boundaries/files': [
        { category: 'page', pattern: '**/*.page.ts' },
        { category: 'routes', pattern: '**/*.routes.ts' },
      ],
    },
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "ClassDeclaration[superClass.name='Settings']",
          message: 'Inject Settings where a setting is read, and hand it to rules as Pick<Settings, …>.',
        },
      ],
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/no-uncalled-signals': 'error',
      '@angular-eslint/prefer-signals': 'error',
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      '@angular-eslint/prefer-output-emitter-ref': 'error',
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: '@ionic/angular',
              allowTypeImports: true,
              message:
                "Import each part from its own path ('@ionic/angular/ion-content', '@ionic/angular/nav-controller'): the root brings all of them into the first load.",
            },
            {
              name: '@ionic/angular/ion-icon',
              message: 'Draw icons with IconComponent (core/icons): it costs a fraction.',
            },
          ],
        },
      ],
      'boundaries/dependencies': [
        'error',
        {
          default: 'allow',
          policies: [
            {
              from: { element: { type: 'core' } },
              disallow: { to: { element: { types: ['components', 'feature', 'showcase'] } } },
              message:
                'core/ stands below everything else: move the shared part into core/, or pass it in as an argument.',
            },
            {
              from: { element: { type: 'components' } },
              disallow: { to: { element: { type: 'feature' } } },
              message: 'The interface kit knows no feature: hand the value in through an input.',
            },
            {
              from: { element: { type: 'feature' } },
              disallow: { to: { element: { type: 'feature' } } },
              message: 'Write the new folder into the ordered list at the top of eslint.config.mjs.',
            },
            ...features.flatMap(mayUseWhatStandsBelow),
          ],
        },
      ],
    },
  },
  {
    // Here a whole till runs: also what features further up hand in.
    files: ['src/**/*.till.spec.ts'],
    rules: { 'boundaries/dependencies': 'off' },
  },
  {
    files: ['**/*.rules.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: '^(@angular|@ionic|@capacitor|rxjs)',
              message: 'A rule is a plain function: take what you need as an argument.',
            },
            {
              regex: '\\.(service|store)$',
              message: 'A rule asks no service: take the value as an argument.',
            },
          ],
        },
      ],
    },
  },
  {
    files: ['{src,simulator}/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      '@angular-eslint/template/no-any': 'error',
      '@angular-eslint/template/elements-content': ['error', { allowList: ['markup'] }],
    },
  },
);
