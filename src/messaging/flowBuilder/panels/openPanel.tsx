/*
 * Mounts a registered panel for tests in a host that keeps the configuration in React state. The
 * mutable `held` object joins the test to the host: each render copies the current config and its
 * setter into it, and the panel leaves its insert handler there.
 */
import { act, render } from '@testing-library/react'
import { useState } from 'react'
import {
  type ConfiguratorProps,
  getConfigurator,
  type InsertHandler,
} from '@/messaging/flowBuilder/nodeRegistry'
import '@/messaging/flowBuilder/panels/allPanels'
import type { NodeConfig } from '@/messaging/model/flows'

type Held = { config: NodeConfig; change: ConfiguratorProps['onChange']; handler: InsertHandler | null }
type HostProps = { tipo: string; held: Held; props: Partial<ConfiguratorProps> }

function Host({ tipo, held, props }: HostProps) {
  const [config, setConfig] = useState(held.config)
  held.config = config
  held.change = setConfig
  const Configurator = getConfigurator(tipo)!
  return (
    <Configurator
      {...props}
      config={config}
      onChange={setConfig}
      setMostrarModalVariables={() => undefined}
      registerInsertHandler={handler => {
        // The host passes a new function on each render, so the panel's effect clears the handler
        // with null and registers it again.
        held.handler = handler
      }}
    />
  )
}

/** For tests: shows the panel of a type; `config` gives what it would store, `insert` stands for a chosen variable. */
export function open(tipo: string, start: NodeConfig = {}, props: Partial<ConfiguratorProps> = {}) {
  const held: Held = { config: start, change: () => undefined, handler: null }
  render(<Host tipo={tipo} held={held} props={props} />)
  return {
    config: () => held.config,
    // `act` flushes the state update, so `config()` read right afterwards has the inserted text.
    insert: (text: string) => act(() => held.handler?.(text, held.config, held.change)),
  }
}
