// Used by `npm run dev`: the simulated cloud service listens one port above the live build.
const target = `http://127.0.0.1:${Number(process.env.POS_PORT ?? 4200) + 1}`;
// The simulator adds to the settings what plays a phone or tablet: the live build has none of its own.
const paths = ['/v2', '/api', '/accounts', '/select_company', '/media', '/apps', '/desk', '/settings.js'];

export default Object.fromEntries(paths.map((path) => [path, { target }]));
