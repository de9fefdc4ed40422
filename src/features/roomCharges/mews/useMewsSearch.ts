/*
 * Keeps what the Mews search shows: rooms and guests for the typed text, the guests of an open
 * room, the chosen guest and the failures. Typing waits for a pause and then asks for both lists,
 * which fill in separately as they arrive. The main list and the open room each have their own
 * useFindings, so closing the door shows the earlier list without asking again.
 */
import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { useTypingPause } from '../screens/useTypingPause';
import { getMewsCustomersByRoomId, getMewsRooms, searchMewsCustomers } from './api';
import type { MewsGuest, MewsRoom } from './types';

export interface MewsFindings {
  rooms: readonly MewsRoom[];
  guests: readonly MewsGuest[];
  /** Lists that are still on their way. */
  awaited: number;
  /**
   * True once one list has failed; the other may still have come and is shown.
   */
  hasFailed: boolean;
}

const nothing: MewsFindings = { rooms: [], guests: [], awaited: 0, hasFailed: false };

type Lists = Partial<Pick<MewsFindings, 'rooms' | 'guests'>>;

/** Lists that come one by one; what is shown are those of the last question. */
function useFindings() {
  // React calls latest once, at the first render, so the same counter of questions serves all
  // later ones.
  const [questions] = useState(latest);
  const [findings, setFindings] = useState(nothing);
  const ask = (reads: readonly Promise<Lists>[]) => {
    const isLatest = questions();
    const arrived = (lists: Lists, hasFailed = false) => {
      // An answer to an earlier question is dropped whole. It mustn't lower awaited either, which
      // by now counts the new question's lists.
      if (!isLatest()) return;
      setFindings((held) => ({
        ...held,
        ...lists,
        awaited: held.awaited - 1,
        hasFailed: held.hasFailed || hasFailed,
      }));
    };
    // Clears the old lists at once. With two reads awaited goes 2, 1, 0, whether they succeed or
    // fail.
    setFindings({ ...nothing, awaited: reads.length });
    for (const read of reads) {
      read.then(
        (lists) => arrived(lists),
        () => arrived({}, true),
      );
    }
  };
  return [findings, ask] as const;
}

/**
 * Each reader names only its own list, so merging it leaves the other one as it is.
 */
const readRooms = async (text: string): Promise<Lists> => ({ rooms: await getMewsRooms(text) });
const readGuests = async (text: string): Promise<Lists> => ({ guests: await searchMewsCustomers(text) });
const readGuestsOf = async (room: MewsRoom): Promise<Lists> => ({ guests: await getMewsCustomersByRoomId(room.id) });

/** Rooms and guests by what is typed, or the guests of one room. */
export function useMewsSearch() {
  const isOnline = useSelector((state) => state.offline.online);
  const [text, setText] = useState('');
  // A ref, so that a search which starts after the pause reads the newest text.
  const searched = useRef('');
  const afterTyping = useTypingPause();
  const [findings, ask] = useFindings();
  const [room, setRoom] = useState<MewsRoom | null>(null);
  const [roomFindings, askForRoom] = useFindings();
  const [chosen, choose] = useState<MewsGuest | null>(null);
  const [failures, setFailures] = useState<readonly string[]>([]);

  const startAfresh = () => {
    choose(null);
    setFailures([]);
  };
  const search = useLatest(() => {
    // Who is chosen behind an open door isn't on this list.
    if (!room) startAfresh();
    const { current } = searched;
    // Guests are asked for only when there is a text; without one the list holds rooms alone.
    ask(current ? [readRooms(current), readGuests(current)] : [readRooms('')]);
  });
  const type = (typed: string) => {
    setText(typed);
    // The field still takes the spaces, but "12 " after "12" asks nothing new and keeps the
    // choice.
    if (typed.trim() === searched.current) return;
    searched.current = typed.trim();
    // Dropped now and not after the pause, so nobody is charged who was chosen for the former
    // text.
    choose(null);
    afterTyping(searched.current ? () => search.current() : null);
    // An emptied field has nothing to wait for and searches at once.
    if (!searched.current) search.current();
  };
  const open = (opened: MewsRoom | null) => {
    startAfresh();
    setRoom(opened);
    // Closing asks for no lists, which still counts as a new question: guests of the closed room
    // who arrive late are dropped.
    askForRoom(opened ? [readGuestsOf(opened)] : []);
  };

  // Runs when the view opens and again when the connection comes back; typing goes through type
  // instead.
  useEffect(() => {
    if (isOnline) search.current();
  }, [search, isOnline]);

  return {
    text,
    type,
    findings,
    room,
    open,
    roomFindings,
    chosen,
    choose,
    /** The one whose door is open counts, whatever the guest's own record says. */
    roomToCharge: room ?? chosen?.room ?? undefined,
    failures,
    setFailures,
  };
}
