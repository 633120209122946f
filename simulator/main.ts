import { startSimulator } from './simulator.ts';

const port = Number(process.env.POS_PORT ?? 4200);
const agentPort = Number(process.env.POS_AGENT_PORT ?? 4100);
// A development server serves the till itself and passes the rest on to here.
const application = process.env.POS_WITHOUT_APPLICATION !== '1';

try {
  const { url } = await startSimulator({ port, agentPort, application, stations: ['127.0.0.1'] });
  if (application) console.log(`POS:     ${url}   (entrar com demo@tessaro.test, palavra-passe demo)`);
  console.log(`Balcão de ensaio: ${url}/desk`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
