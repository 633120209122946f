// Used by `npm run dev`: the simulated cloud service listens one port above the live build.
const target = `http://127.0.0.1:${Number(process.env.POS_PORT ?? 4200) + 1}`;
const paths = ['/v2', '/api', '/accounts', '/select_company', '/media', '/desk'];

export default Object.fromEntries(paths.map((path) => [path, { target }]));
