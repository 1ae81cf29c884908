/*
 * Runs the record methods of `BaseAdapter` against an adapter opened on a test `Device`, so
 * conditions, ids and counts are judged by the rows that come back and not by the SQL text. The
 * three rows laid out before each test differ where decoding and comparing are delicate: one holds
 * a list, one a text that resembles a list, one nulls.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { BaseAdapter } from './baseAdapter'
import type { Where } from './conditions'
import { Device } from './test/device'

let db: BaseAdapter

beforeEach(async () => {
  db = await new Device().openAdapter()
  await db.execute('CREATE TABLE visits (id INTEGER PRIMARY KEY, place TEXT, hours REAL, tags TEXT)')
  await db.bulkInsert('visits', [
    { id: 1, place: 'Arica', hours: 1, tags: ['a', 'b'] },
    { id: 2, place: 'Lota', hours: 2.5, tags: '{broken' },
    { id: 3, place: null, hours: 4, tags: null },
  ])
})

describe('conditions', () => {
  // `find` and `count` have to agree on each case. `$ne: 'Lota'` gives row 1 alone, because a null
  // place compared with a text is neither true nor false in SQL. `$unknown` yields no clause,
  // which leaves `1=1` and all three rows.
  test.each<[Where, number[]]>([
    [{}, [1, 2, 3]],
    [{ place: 'Lota' }, [2]],
    [{ place: null }, [3]],
    [{ id: [1, 3] }, [1, 3]],
    [{ id: [] }, []],
    [{ hours: { $gte: 1, $lt: 4 } }, [1, 2]],
    [{ hours: { $between: [2, 4] }, place: { $isNull: false } }, [2]],
    [{ place: { $like: 'A%' } }, [1]],
    [{ place: { $ne: 'Lota' } }, [1]],
    [{ place: { $unknown: 1 } }, [1, 2, 3]],
  ])('%j finds %j', async (where, ids) => {
    const rows = await db.find('visits', { where, orderBy: { id: 'asc' } })
    expect(rows.map(row => row.id)).toEqual(ids)
    expect(await db.count('visits', where)).toBe(ids.length)
  })

  test('a change whose condition says nothing is refused, one without condition means the whole table', async () => {
    await expect(db.delete('visits', { place: {} })).rejects.toThrow('La condición')
    expect(await db.update('visits', { hours: 0 }, {})).toBe(3)
    expect(await db.delete('visits', {})).toBe(3)
  })

  test('names are names, whatever stands in them', async () => {
    // The whole key is quoted as one name. SQLite takes an unknown quoted name for a text, and
    // that text never equals 9.
    expect(await db.find('visits', { where: { 'id" = 1 OR "id': 9 } })).toEqual([])
    await expect(db.find('visits', { orderBy: { id: 'desc; DROP' as 'desc' } })).rejects.toThrow('Dirección')
    expect(await db.count('visits')).toBe(3)
  })
})

test('lists come back as lists, and text that only looks like one stays text', async () => {
  const [first, second] = await db.find('visits', { orderBy: { id: 'ASC' } })
  expect(first?.tags).toEqual(['a', 'b'])
  expect(second?.tags).toBe('{broken')
})

test('inserts running side by side are each told their own id', async () => {
  const rows = await Promise.all(['x', 'y', 'z'].map(place => db.insert('visits', { place })))
  const stored = await db.find('visits', { where: { place: ['x', 'y', 'z'] } })
  // Had another insert slipped in before the question for the last id, the row under that id would
  // hold a different place.
  for (const row of rows) expect(stored.find(({ id }) => id === row._inserted_id)?.place).toBe(row.place)
})

test('a transaction that fails leaves nothing behind', async () => {
  const good = { sql: 'DELETE FROM visits' }
  await expect(db.executeTransaction([good, { sql: 'DELETE FROM nowhere' }])).rejects.toThrow()
  expect(await db.count('visits')).toBe(3)
})

test('upsert writes the fields given and keeps the others', async () => {
  // `id` is the conflict column and `hours` isn't given, so the update sets `place` alone.
  await db.upsert('visits', { id: 1, place: 'Iquique' })
  expect(await db.findOne('visits', { id: 1 })).toMatchObject({ place: 'Iquique', hours: 1 })
})

test('the base is no database by itself', async () => {
  class Half extends BaseAdapter {}
  expect(() => new BaseAdapter()).toThrow('BaseAdapter es una clase abstracta')
  await expect(new Half().execute('SELECT 1')).rejects.toThrow('Método execute() debe ser implementado')
})
