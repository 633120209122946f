import '../scripts/npm.mjs';
import { startSimulator } from './simulator.ts';

// In development the live build stands in front, one port below, and passes on what is not the till.
const isDevelopment = process.argv.includes('--dev');
const port = Number(process.env.POS_PORT ?? (isDevelopment ? 4201 : 4200));
const agentPort = Number(process.env.POS_AGENT_PORT ?? 4100);

try {
  const { url, secondUrl } = await startSimulator({
    port,
    agentPort,
    ...(isDevelopment && { tillPort: port - 1 }),
    application: isDevelopment ? 'none' : 'browser',
  });
  const till = isDevelopment ? `http://localhost:${port - 1}` : url;
  console.log(`POS:             ${till}/login   (e-mail demo@tessaro.test, palavra-passe demo)`);
  if (secondUrl && !isDevelopment) console.log(`Segundo posto:   ${secondUrl}/login`);
  console.log(`Mesa de ensaio:  ${till}/desk`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
